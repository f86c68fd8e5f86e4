import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { connect } from 'node:net';
import { setTimeout } from 'node:timers/promises';
import { Company } from '../sandbox/company/company.ts';

const appPort = Number(process.env['PORT'] ?? 4200);
const sandboxPort = Number(process.env['SANDBOX_PORT'] ?? 4300);

for (const [name, port] of Object.entries({ PORT: appPort, SANDBOX_PORT: sandboxPort })) {
  if (!(await answers(port))) continue;
  console.error(`Port ${port} is taken. Choose another one: ${name}=${port + 1} npm start`);
  process.exit(1);
}

const ng = 'node_modules/@angular/cli/bin/ng.js';
const servers = [
  node('--watch', '--watch-preserve-output', 'sandbox/server.ts'),
  node(ng, 'serve', `--define=SANDBOX=${sandboxPort}`),
];
process.on('exit', () => servers.forEach((server) => server.kill()));
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit());
for (const server of servers) server.on('exit', (code) => process.exit(code ?? 1));

while (!(await answers(appPort)) || !(await answers(sandboxPort))) await setTimeout(200);

console.log(`
The app runs at http://localhost:${appPort}

Sign in with a phone number or an e-mail address:
${accounts().join('\n')}

One-time codes are written here when they are sent. sandbox/README.md tells what else there is to try.

Ctrl-C ends it.
`);

function node(...args: string[]): ChildProcess {
  return spawn(process.execPath, args, { stdio: 'inherit' });
}

async function answers(port: number): Promise<boolean> {
  const socket = connect(port);
  try {
    await once(socket, 'connect');
    return true;
  } catch {
    return false;
  } finally {
    socket.destroy();
  }
}

/** The first person of each kind, with what they sign in with. */
function accounts(): string[] {
  const kinds = Object.groupBy(new Company().people, ({ admin, ro, needsCode }) =>
    admin ? 'administrator' : ro ? 'reporting officer' : needsCode ? 'asked for a code' : 'employee',
  );
  return Object.entries(kinds).map(
    ([kind, [{ userName, phone, email }]]) => `  ${kind.padEnd(18)} ${userName.padEnd(16)} ${phone}  ${email}`,
  );
}
