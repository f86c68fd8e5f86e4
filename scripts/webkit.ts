import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync } from 'node:fs';
import type { Readable } from 'node:stream';
import { setTimeout } from 'node:timers/promises';
import { install } from './run.ts';
import { freePort } from './stage.ts';

/** A page in WebKit, which iPhones run. */
export interface WebKit extends Disposable {
  goto(url: string): Promise<unknown>;
  /** Runs a function in the page. */
  evaluate<T>(act: () => T): Promise<T>;
}

/** Debian's packages of WebKit's driver, a screen that nobody sees and the font of phones, with what they bring. */
const packages = {
  'webkit2gtk-driver': '/usr/bin/WebKitWebDriver',
  xvfb: '/usr/bin/Xvfb',
  'fonts-roboto-unhinted': '/usr/share/fonts/truetype/roboto',
};

export function hasWebKit(): boolean {
  return Object.values(packages).every((path) => existsSync(path));
}

/** Installs WebKit where that can be, and else says what is left out. */
export async function installWebKit(): Promise<void> {
  const names = Object.keys(packages);
  if (hasWebKit() || (await install(...names))) return;
  console.warn(`No screen is looked at in WebKit, which iPhones run: that takes Debian's ${names.join(', ')}.`);
}

/** Opens a page of a phone's size, on a screen of its own. */
export async function openWebKit(): Promise<WebKit> {
  const signal = AbortSignal.timeout(60_000);
  using processes = new DisposableStack();

  // The browser ends with its screen.
  const screen = spawn('Xvfb', ['-displayfd', '3', '-screen', '0', '390x844x24'], {
    stdio: ['ignore', 'ignore', 'ignore', 'pipe'],
  });
  processes.use(screen);
  const [display] = await once(screen.stdio[3] as Readable, 'data', { signal });

  const port = await freePort();
  const env = { ...process.env, DISPLAY: `:${String(display).trim()}` };
  processes.use(spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore' }));
  const address = `http://localhost:${port}`;
  while (!(await fetch(`${address}/status`).catch(() => undefined))) await setTimeout(100, undefined, { signal });

  const ask = async <T>(path: string, body: object): Promise<T> => {
    const reply = await fetch(`${address}/session${path}`, { method: 'POST', body: JSON.stringify(body) });
    const { value } = (await reply.json()) as { value: T & { message: string } };
    if (!reply.ok) throw new Error(value.message);
    return value;
  };
  const options = { 'webkitgtk:browserOptions': { args: ['--automation', '--full-screen'] } };
  const { sessionId } = await ask<{ sessionId: string }>('', { capabilities: { alwaysMatch: options } });
  await ask(`/${sessionId}/window/rect`, { x: 0, y: 0, width: 390, height: 844 });

  const running = processes.move();
  process.on('exit', () => running.dispose());
  return {
    goto: (url) => ask(`/${sessionId}/url`, { url }),
    evaluate: (act) => ask(`/${sessionId}/execute/sync`, { script: `return (${act})()`, args: [] }),
    [Symbol.dispose]: () => running.dispose(),
  };
}
