import { existsSync } from 'node:fs';
import { setUpAndroid } from './android-project.ts';
import { setUpIos } from './ios-project.ts';
import { mendPlugins } from './plugin-mends.ts';
import { fail, run } from './run.ts';

const setUp = { android: setUpAndroid, ios: setUpIos };

export type Platform = keyof typeof setUp;

/**
 * Puts the built app into its phone project, which is made when it is missing, and sets there what Capacitor leaves to
 * the app. Returns Capacitor's warnings.
 */
export async function preparePhoneProject(platform: Platform, forSandbox: boolean): Promise<string[]> {
  const { done, output } = await run(`cap ${existsSync(platform) ? 'sync' : 'add'} ${platform}`);
  if (!done) fail(output);
  mendPlugins();
  await setUp[platform](forSandbox);
  return output.match(/^\[warn\].*/gm) ?? [];
}
