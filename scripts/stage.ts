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
  browser: Browser;
}

/** A port that nobody listens at. */
export async function freePort(): Promise<number> {
  await using server = await listening(createServer());
  return portOf(server);
}

/** Sets the stage for the app in a folder, which was built for the sandbox at that port. */
export async function stage(folder: string, sandboxPort: number): Promise<Stage> {
  const env = { ...process.env, SANDBOX_PORT: String(sandboxPort) };
  const sandbox = spawn(process.execPath, ['sandbox/server.ts'], { env, stdio: ['ignore', 'pipe', 'inherit'] });
  process.on('exit', () => sandbox.kill());
  // It says so when it listens.
  await once(sandbox.stdout.resume(), 'data', { signal: AbortSignal.timeout(60_000) });
  const files = await listening(fileServer(folder));
  const browser = await chromium.launch({ executablePath: await findChromium() });
  return {
    address: `http://localhost:${portOf(files)}/`,
    browser,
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

/** Starts the app and signs in at the demo tenant, as far as the home screen with its tiles. */
export async function signIn(page: Page, { address }: Stage, phoneNumber: string): Promise<void> {
  await page.goto(address);
  await page.getByLabel('Enter Email/Mobile').fill(phoneNumber);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.getByRole('radio', { name: 'demo' }).click();
  await page.getByRole('button', { name: 'OK' }).click();
  await page.getByRole('button', { name: 'My Office' }).waitFor();
}

function fileServer(folder: string): Server {
  return createServer(async (request, response) => {
    const { pathname } = new URL(request.url!, 'http://localhost');
    const file = join(folder, pathname === '/' ? 'index.html' : pathname);
    const content = await readFile(file).catch(() => undefined);
    response.writeHead(content ? 200 : 404, { 'Content-Type': types[extname(file)] ?? 'application/octet-stream' });
    response.end(content);
  });
}

async function listening(server: Server): Promise<Server> {
  await once(server.listen(0, 'localhost'), 'listening');
  return server;
}

function portOf(server: Server): number {
  return (server.address() as AddressInfo).port;
}
