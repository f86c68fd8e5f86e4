import { test, type TestContext } from 'node:test';
import { buildAside } from './build.ts';
import { phoneDay } from './phone-day.ts';
import { phoneTransfers } from './phone-transfers.ts';
import { type Stage, stage } from './stage.ts';
import { hasWebKit } from './webkit.ts';
import { looksInWebKit } from './webkit-looks.ts';
import { workingDay } from './working-day.ts';

test('days in the optimised build, each with a sandbox server of its own', async (days) => {
  const folder = await buildAside('days');
  const spend = (name: string, live: (day: TestContext, app: Stage) => Promise<void>, settings = {}) =>
    days.test(name, async (day) => {
      await using app = await stage(folder, settings);
      await live(day, app);
    });
  // Its documents open from copies on the phone.
  const copies = { SANDBOX_PHOTOSTATUS: '1' };
  await Promise.all([
    spend('in browsers', workingDay),
    hasWebKit() && spend('in WebKit', looksInWebKit),
    spend('on an Android phone', (day, app) => phoneDay(day, app, 'android')),
    spend('on an iPhone', (day, app) => phoneDay(day, app, 'ios')),
    spend('with odd servers, on an Android phone', (day, app) => phoneTransfers(day, app, 'android'), copies),
    spend('with odd servers, on an iPhone', (day, app) => phoneTransfers(day, app, 'ios'), copies),
  ]);
});
