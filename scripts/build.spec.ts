import assert from 'node:assert/strict';
import { test } from 'node:test';
import { sandbox } from '../src/settings.ts';
import { faultsIn } from './build.ts';

test('the build names the settings of a release that would lead nowhere', () => {
  const unmoved = { formerLink: '', movedTenant: '' };
  const otherMap = { mapSearch: 'http://example.org/maps', placePage: 'http://example.org/maps?q=' };
  const settings = { ...sandbox('example.org', 443), ...unmoved, ...otherMap, plainHttpAllowed: false };
  const sound = JSON.parse(JSON.stringify(settings).replaceAll('http:', 'https:'));
  assert.deepEqual(Object.values(faultsIn(sound)).flat(), []);
  const { vantorLink, storeUrl } = sound;
  const wrong = {
    coordinationViewers: [],
    formerLink: 'http://example.org/',
    vantorLink: `${vantorLink}/`,
    msgLink: 'https://example.org',
    liveEvents: 'http://example.org',
    placePage: 'https://example.org/maps/place',
    storeUrl: { ...storeUrl, android: 'market://details' },
  };
  assert.deepEqual(Object.values(faultsIn({ ...sound, ...wrong })), [
    ['movedTenant', 'coordinationViewers'],
    ['liveEvents', 'storeUrl.android'],
    ['vantorLink', 'msgLink', 'placePage'],
  ]);
});
