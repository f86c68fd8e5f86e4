import { spawnSync } from 'node:child_process';
import { findChromium } from './chromium.ts';
import { run } from './run.ts';
import { frozen } from './standstill.ts';
import { installWebKit } from './webkit.ts';

const checks = {
  format: 'prettier --check .',
  lint: 'eslint --max-warnings 0 .',
  // The build checks those of src/.
  types: 'tsc -p tsconfig.node.json',
  build: 'node scripts/build.ts',
  'phone projects and folders': 'node --test scripts/*.spec.ts',
};

if (process.env['CI']) process.env['NO_COLOR'] = '1';
process.env['CHROME_BIN'] = await findChromium();

const chosen = process.argv.slice(2);
if (chosen.length > 0) process.exit(test(chosen) ? 0 : 1);

const [results] = await Promise.all([
  Promise.all(Object.entries(checks).map(([name, command]) => check(name, command))),
  installWebKit(),
]);
// What drives a browser has the machine to itself.
results.push(await check('days at work, in browsers and on phones', 'node --test scripts/days.ts'));

const failed = [...results, { name: 'tests', done: test() }].filter(({ done }) => !done);
if (failed.length > 0) {
  console.log(`Failed: ${failed.map(({ name }) => name).join(', ')}`);
  process.exitCode = 1;
}

/** Runs the tests of some folders or files, or all of them. */
function test(paths: string[] = []): boolean {
  const includes = paths.map((path) => ` --include "${path}"`).join('');
  const begin = () =>
    spawnSync(`ng test --quiet --progress=false${includes}`, { shell: true, stdio: 'inherit' }).status;
  const status = begin();
  if (status !== frozen) return status === 0;
  console.log('A browser may freeze by itself: the tests begin again, once.');
  return begin() === 0;
}

async function check(name: string, command: string): Promise<{ name: string; done: boolean }> {
  const started = Date.now();
  const { done, output } = await run(command);
  console.log(`${done ? '✓' : '✗'} ${name} (${((Date.now() - started) / 1000).toFixed(1)} s)`);
  if (!done) console.log(output);
  return { name, done };
}
