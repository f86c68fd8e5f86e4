import { existsSync, rmSync } from 'node:fs';
import { setUpAndroid } from './android-project.ts';
import { setUpIos } from './ios-project.ts';
import { run } from './run.ts';

const setUp = { android: setUpAndroid, ios: setUpIos };

export type Platform = keyof typeof setUp;

/**
 * Puts the built app into its phone project, which is made when it is missing, and sets there what Capacitor leaves to
 * the app. Returns Capacitor's warnings.
 */
export async function preparePhoneProject(platform: Platform, forSandbox: boolean): Promise<string[]> {
  const isNew = !existsSync(platform);
  try {
    const { done, output } = await run(`cap ${isNew ? 'add' : 'sync'} ${platform}`);
    if (!done) throw new Error(output);
    await setUp[platform](forSandbox, isNew);
    return output.match(/^\[warn\].*/gm) ?? [];
  } catch (failure) {
    if (isNew) rmSync(platform, { recursive: true, force: true });
    throw failure;
  }
}
