import { test, type TestContext } from 'node:test';
import { buildAside } from './build.ts';
import { phoneDay } from './phone-day.ts';
import { type Stage, stage } from './stage.ts';
import { workingDay } from './working-day.ts';

test('days in the optimised build, each with a sandbox server of its own', async (days) => {
  const folder = await buildAside('days');
  const spend = (name: string, live: (day: TestContext, app: Stage) => Promise<void>) =>
    days.test(name, async (day) => {
      await using app = await stage(folder);
      await live(day, app);
    });
  await Promise.all([
    spend('in browsers', workingDay),
    spend('on an Android phone', (day, app) => phoneDay(day, app, 'android')),
    spend('on an iPhone', (day, app) => phoneDay(day, app, 'ios')),
  ]);
});
