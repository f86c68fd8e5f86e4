import { readdirSync, readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { release, sandbox, type Settings } from '../src/settings.ts';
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
  for (const [fault, names] of Object.entries(faultsIn(release)))
    if (names.length > 0) console.warn(`Release settings ${fault}, in src/settings.ts: ${names.join(', ')}`);
}

/** The names of the settings that can't be right, by their fault. Addresses are to have the form of the sandbox's. */
export function faultsIn(settings: Settings): Record<string, string[]> {
  const models = new Map(textsIn(sandbox('localhost', 1)));
  // Phones know the former server by its address, whatever its form, and never ask it.
  const { formerLink, movedTenant, ...others } = settings;
  const texts = textsIn(formerLink || movedTenant ? settings : others);
  const addresses = textsIn(others).filter(([name, text]) => text && models.get(name)?.startsWith('http:'));
  // No path follows the pages of stores and the map's search: they end in any way.
  const bases = addresses.filter(([name]) => !/^(storeUrl|mapSearch)/.test(name));
  const reached = settings.plainHttpAllowed ? /^https?:/i : /^https:/i;
  const namesOf = (faulty: typeof texts) => faulty.map(([name]) => name);
  return {
    'without a value yet': namesOf(texts.filter(([, text]) => !text)),
    'that phones refuse, as they begin with http: or are no web addresses': namesOf(
      addresses.filter(([, text]) => !reached.test(text)),
    ),
    'with a slash too many or too few at the end': namesOf(
      // The position of a place may also follow "maps?q=".
      bases.filter(([name, text]) => /[/=]$/.test(text) !== models.get(name)!.endsWith('/')),
    ),
  };
}

/** All single settings as texts, by their names, such as "storeUrl.ios". */
function textsIn(settings: object, path = ''): [name: string, text: string][] {
  return Object.entries(settings).flatMap(([name, value]) =>
    typeof value === 'object' && Object.keys(value).length > 0
      ? textsIn(value, `${path}${name}.`)
      : [[path + name, String(value)]],
  );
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
