import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { text } from 'node:stream/consumers';

/** Runs a command line quietly, and tells whether it succeeded and what it wrote. */
export async function run(command: string): Promise<{ done: boolean; output: string }> {
  const child = spawn(`(${command}) 2>&1`, { shell: true, stdio: ['ignore', 'pipe', 'inherit'] });
  const [output, [code]] = await Promise.all([text(child.stdout), once(child, 'close')]);
  return { done: code === 0, output };
}

/** Installs packages of Debian or Ubuntu, where the script may do that, and tells whether it could. */
export async function install(...packages: string[]): Promise<boolean> {
  if (process.getuid?.() !== 0) return false;
  const command = `apt-get install -y --no-install-recommends ${packages.join(' ')}`;
  return (await run(`apt-get update && DEBIAN_FRONTEND=noninteractive ${command}`)).done;
}

/** Ends the script with what went wrong. */
export function fail(reason: string): never {
  console.error(reason);
  process.exit(1);
}
