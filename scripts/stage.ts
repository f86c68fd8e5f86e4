import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFile } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join } from 'node:path';
import { type Browser, chromium, type Page } from 'playwright';
import { findChromium } from './chromium.ts';

const types: Record<string, string> = {
  '.css': 'text/css',
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.mjs': 'text/javascript',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
};

/** A built app as it runs for real: its files served, the sandbox's server beside it, and phones in Chromium. */
export interface Stage extends AsyncDisposable {
  address: string;
  /** The folder of the app's files. */
  folder: string;
  browser: Browser;
  sandboxPort: number;
}

/** A port that nobody listens at. */
export async function freePort(): Promise<number> {
  await using server = await listening(createServer());
  return portOf(server);
}

/** Sets the stage for the app in a folder, which was built by `buildAside`. The sandbox takes its settings. */
export async function stage(folder: string, settings: Record<string, string> = {}): Promise<Stage> {
  const sandboxPort = await freePort();
  const env = { ...process.env, ...settings, SANDBOX_PORT: String(sandboxPort) };
  const sandbox = spawn(process.execPath, ['sandbox/server.ts'], { env, stdio: ['ignore', 'pipe', 'inherit'] });
  process.on('exit', () => sandbox.kill());
  // It says so when it listens.
  await once(sandbox.stdout.resume(), 'data', { signal: AbortSignal.timeout(60_000) });
  const files = await listening(fileServer(folder, sandboxPort));
  // Chromium takes a phone's page for a public one, which may not reach the sandbox. Phones make no such difference.
  const args = ['--disable-features=LocalNetworkAccessChecks'];
  const browser = await chromium.launch({ executablePath: await findChromium(), args });
  return {
    address: `http://localhost:${portOf(files)}/`,
    folder,
    browser,
    sandboxPort,
    async [Symbol.asyncDispose]() {
      await browser.close();
      sandbox.kill();
      files.close();
    },
  };
}

/** A phone at the head office. It has stored nothing, or the same as another one. */
export async function newPhone({ browser }: Stage, like?: Page): Promise<Page> {
  const phone = await browser.newContext({
    viewport: { width: 390, height: 844 },
    storageState: await like?.context().storageState(),
    permissions: ['geolocation'],
    geolocation: { latitude: 16.8253, longitude: 96.1289 },
  });
  return phone.newPage();
}

/** Signs in at the demo tenant, from the first screen to the home screen with its tiles. */
export async function signIn(page: Page, phoneNumber: string): Promise<void> {
  await page.getByLabel('Enter Email/Mobile').fill(phoneNumber);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.getByRole('radio', { name: 'demo' }).click();
  await page.getByRole('button', { name: 'OK' }).click();
  await page.getByRole('button', { name: 'My Office' }).waitFor();
}

/** Serves the app's files. Before the app starts, its page learns the sandbox's port, and keeps its errors from then on. */
function fileServer(folder: string, sandboxPort: number): Server {
  return createServer(async (request, response) => {
    const { pathname } = new URL(request.url!, 'http://localhost');
    const file = join(folder, pathname === '/' ? 'index.html' : pathname);
    const content = await readFile(file).catch(() => undefined);
    response.writeHead(content ? 200 : 404, { 'Content-Type': types[extname(file)] ?? 'application/octet-stream' });
    if (pathname === '/assets/web-view.js') response.write(`(${prepare})(${sandboxPort});`);
    response.end(content);
  });
}

/** Runs in the page. */
function prepare(sandboxPort: number): void {
  const errors: string[] = [];
  Object.assign(window, { sandboxPort, errors });
  addEventListener('error', ({ message }) => errors.push(message));
  addEventListener('unhandledrejection', ({ reason }) => errors.push(String(reason)));
  const { error } = console;
  console.error = (...said) => {
    errors.push(said.join(' '));
    error(...said);
  };
}

export async function listening(server: Server): Promise<Server> {
  await once(server.listen(0, 'localhost'), 'listening');
  return server;
}

export function portOf(server: Server): number {
  return (server.address() as AddressInfo).port;
}
