import { execSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium } from 'playwright';

const names = ['chromium', 'google-chrome'];

/** The path of a Chromium: one that the machine has, else one installed now. */
export function findChromium(): string {
  const present = process.env['CHROME_BIN'] || onPath() || existing(chromium.executablePath());
  if (present) return present;
  console.log('Installing Chromium for the tests …');
  const root = process.getuid?.() === 0;
  if (root && existing('/usr/bin/apt-get')) {
    try {
      execSync('apt-get update -q && apt-get install -qy --no-install-recommends chromium', { stdio: 'inherit' });
      return onPath()!;
    } catch {
      console.warn("The system's packages brought none. Trying the test tool …");
    }
  }
  execSync(`playwright install ${root ? '--with-deps ' : ''}chromium`, { stdio: 'inherit' });
  return chromium.executablePath();
}

function onPath(): string | undefined {
  const folders = process.env['PATH']!.split(delimiter);
  return folders.flatMap((folder) => names.map((name) => join(folder, name))).find(existsSync);
}

function existing(path: string): string | undefined {
  return existsSync(path) ? path : undefined;
}
