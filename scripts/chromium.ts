import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from 'playwright';
import { fail, install, run } from './run.ts';

const names = ['chromium', 'google-chrome'];
const onMac = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome';

/** The path of a Chromium: one that the machine has, else one installed now. */
export async function findChromium(): Promise<string> {
  const present = process.env['CHROME_BIN'] || onPath() || [onMac, chromium.executablePath()].find(existsSync);
  if (present) return present;
  console.log('Installing Chromium, which takes a minute …');
  if (await install('chromium')) return onPath()!;
  const { done, output } = await run(`playwright install ${process.getuid?.() === 0 ? '--with-deps ' : ''}chromium`);
  if (!done) fail(`${output}\nChromium could not be installed. Install it yourself, or name one in CHROME_BIN.`);
  return chromium.executablePath();
}

function onPath(): string | undefined {
  const folders = process.env['PATH']!.split(delimiter);
  return folders.flatMap((folder) => names.map((name) => join(folder, name))).find(existsSync);
}
