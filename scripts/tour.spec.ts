import assert from 'node:assert/strict';
import { existsSync, readdirSync } from 'node:fs';
import { test } from 'node:test';

test('every area runs its part of the tour', () => {
  const without = readdirSync('src/pages').filter((area) => !existsSync(`src/pages/${area}/tour.spec.ts`));
  assert.deepEqual(without, []);
});
