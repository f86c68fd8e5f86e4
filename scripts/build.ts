import { readdirSync, readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { release, settingsLike } from '../src/settings.ts';
import { fail, run } from './run.ts';

/** All that loads before the first screen, also that of a first start, may weigh this many kB, compressed. */
const startLimit = 250;

if (import.meta.main) await build();

/**
 * Builds an optimised app beside `dist/`, whose page names the port of its sandbox as `sandboxPort`. Answers the folder of its
 * files.
 */
export async function buildAside(name: string): Promise<string> {
  await ngBuild('globalThis.sandboxPort', `--output-path=.cache/${name}`);
  return `.cache/${name}/browser`;
}

/** Builds the app into `dist/`: a release, or an app that talks to the sandbox at a port of this computer. */
export async function build(sandboxPort = 0): Promise<void> {
  await ngBuild(sandboxPort);

  const startSize = startFiles().reduce((size, file) => size + gzipSync(readFileSync(`dist/${file}`)).length, 0) / 1000;
  const measured = `The start-up code takes ${startSize.toFixed(0)} of ${startLimit} kB, compressed.`;
  if (startSize > startLimit) fail(`${measured} docs/changing.md says what to do, under "More code at the start".`);
  console.log(`Built dist/. ${measured}`);

  if (sandboxPort) return;
  const faults = { 'without a value yet': /^$/, 'that begin with http:, which phones refuse to load': /^http:/i };
  for (const [fault, pattern] of Object.entries(faults)) {
    const names = settingsLike(pattern, release);
    if (names.length > 0) console.warn(`Release settings ${fault}, in src/settings.ts: ${names.join(', ')}`);
  }
}

async function ngBuild(sandboxPort: number | string, options = ''): Promise<void> {
  const { done, output } = await run(`ng build --progress=false --define=SANDBOX=${sandboxPort} ${options}`);
  if (!done) fail(output);
}

/** The scripts and styles that the page names, the sign-in screen's, and every script that those import at once. */
function startFiles(): string[] {
  const page = readFileSync('dist/index.html', 'utf8');
  const files = new Set(Array.from(page.matchAll(/(?:src|href)="([^"]+\.(?:js|css))"/g), ([, file]) => file));
  const scripts = readdirSync('dist').filter((file) => file.endsWith('.js'));
  const signIn = scripts.find((file) => readFileSync(`dist/${file}`, 'utf8').match(/page-register[^-]/));
  files.add(signIn ?? fail('The build has no sign-in screen.'));
  for (const file of files) {
    const code = readFileSync(`dist/${file}`, 'utf8');
    for (const [, imported] of code.matchAll(/\b(?:from|import) ?"\.\/([^"]+\.js)"/g)) files.add(imported);
  }
  return [...files];
}
