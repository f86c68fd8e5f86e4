import assert from 'node:assert/strict';
import { test } from 'node:test';
import { sandbox } from '../src/settings.ts';
import { faultsIn } from './build.ts';

test('the build names the settings of a release that would lead nowhere', () => {
  const settings = { ...sandbox('example.org', 443), plainHttpAllowed: false, coordinationViewers: [] };
  const sound = JSON.parse(JSON.stringify(settings).replaceAll('http:', 'https:'));
  const { vantorLink, storeUrl } = sound;
  const wrong = {
    vantorLink: `${vantorLink}/`,
    msgLink: 'https://example.org',
    liveEvents: 'http://example.org',
    storeUrl: { ...storeUrl, android: 'market://details' },
  };
  assert.deepEqual(Object.values(faultsIn({ ...sound, ...wrong })), [
    ['coordinationViewers'],
    ['liveEvents', 'storeUrl.android'],
    ['vantorLink', 'msgLink'],
  ]);
});
