// Installs what package-lock.json asks for when node_modules doesn't hold it. Runs on the machine's own Node, before
// every other script; those run on the Node that this installation brings.
import { execSync } from 'node:child_process';
import { existsSync, lstatSync, readFileSync, realpathSync } from 'node:fs';
import { delimiter } from 'node:path';

if (!installed()) {
  if (lstatSync('node_modules', { throwIfNoEntry: false })?.isSymbolicLink()) {
    console.warn(`${realpathSync('node_modules')} doesn't match package-lock.json: run "npm ci" beside it.`);
  } else {
    console.log('Installing the packages …');
    // npm must not run on the Node that it is about to replace. Warnings would only say that this Node is an older one.
    const PATH = process.env.PATH.split(delimiter).filter((folder) => !folder.includes('node_modules'));
    execSync('npm ci --loglevel=error', { stdio: 'inherit', env: { ...process.env, PATH: PATH.join(delimiter) } });
  }
}

/** Whether node_modules holds the packages of package-lock.json, by the list that npm keeps of what it installed. */
function installed() {
  if (!existsSync('node_modules/.package-lock.json') || !existsSync('node_modules/node/bin')) return false;
  const { '': _app, ...wanted } = packages('package-lock.json');
  const present = packages('node_modules/.package-lock.json');
  return (
    Object.keys(present).every((path) => path in wanted) &&
    Object.entries(wanted).every(([path, { version, optional }]) =>
      present[path] ? present[path].version === version : optional,
    )
  );
}

function packages(lockFile) {
  return JSON.parse(readFileSync(lockFile, 'utf8')).packages;
}
