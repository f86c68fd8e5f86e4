import { readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import { missing, release } from '../src/settings.ts';
import { run } from './run.ts';

/** What loads before the first screen may weigh this much, compressed. */
const startLimit = 200;

const { done, output } = await run('ng build --progress=false');
if (!done) fail(output);

const startSize = startFiles().reduce((size, file) => size + gzipSync(readFileSync(`dist/${file}`)).length, 0) / 1000;
const measured = `The start-up code takes ${startSize.toFixed(0)} kB of ${startLimit} kB compressed.`;
if (startSize > startLimit) fail(`${measured} Load more of it with the screens that need it.`);
console.log(`Built dist/. ${measured}`);

const unset = missing(release);
if (unset.length > 0) console.warn(`Still without a value in src/settings.ts: ${unset.join(', ')}.`);

/** The scripts and styles that the page names, and every script that those import at once. */
function startFiles(): string[] {
  const page = readFileSync('dist/index.html', 'utf8');
  const files = new Set(Array.from(page.matchAll(/(?:src|href)="([^"]+\.(?:js|css))"/g), ([, file]) => file));
  for (const file of files) {
    const code = readFileSync(`dist/${file}`, 'utf8');
    for (const [, imported] of code.matchAll(/\b(?:from|import) ?"\.\/([^"]+\.js)"/g)) files.add(imported);
  }
  return [...files];
}

function fail(reason: string): never {
  console.error(reason);
  process.exit(1);
}
