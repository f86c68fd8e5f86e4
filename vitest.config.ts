import { resolve } from 'node:path';
import { defineConfig } from 'vitest/config';
import { Standstill } from './scripts/standstill.ts';

/** Work trees may share `node_modules`, and Angular gives them all one cache folder: the tests keep theirs apart. */
const cacheDir = resolve('.cache/node_modules'); // Vite keeps quiet about libraries in a folder of this name.

export default defineConfig({
  // Angular hands plugins on to the project that it makes of this, but no `cacheDir`.
  plugins: [{ name: 'own-cache', config: () => ({ cacheDir }) }],
  test: {
    // When each test begins, whatever the time is.
    provide: { beginning: process.env['AT'] ?? '2026-06-10 09:30' },
    fsModuleCachePath: resolve(cacheDir, 'modules'),
    // Failures and totals only. Who looks into a test may halt it for as long as they like.
    reporters: ['minimal', ...(process.env['CI'] ? [new Standstill()] : [])],
    // What the app logs shows only where a test fails.
    silent: 'passed-only',
    // The files of a page share its browser objects.
    restoreMocks: true,
    // A busy machine takes a while for the first screen of a file, and for what is polled.
    testTimeout: 30_000,
    expect: { poll: { timeout: 10_000 } },
  },
});
