import assert from 'node:assert/strict';
import { createServer } from 'node:http';
import type { TestContext } from 'node:test';
import type { Page } from 'playwright';
import type { Platform } from './phone-project.ts';
import { listening, portOf, signIn, type Stage } from './stage.ts';
import { Handset, until } from './stand-in/handset.ts';

const json = 'application/json';

/** What a server answers, and what the app then reads. */
const replies: Record<string, [status: number, headers: Record<string, string>, body: string, read: string]> = {
  null: [200, { 'Content-Type': json }, 'null', ''],
  nothing: [200, { 'Content-Type': json, 'Content-Length': '0' }, '', ''],
  'no content': [204, {}, '', ''],
  'a long key': [200, { 'Content-Type': json }, '{"syskey":1234567890123456789}', '{"syskey":"1234567890123456789"}'],
  'a page': [200, { 'Content-Type': 'text/html' }, '<p>Closed</p>', '<p>Closed</p>'],
  'a redirect to a page': [302, { Location: '/a%20page' }, '', '<p>Closed</p>'],
  'a failure': [500, { 'Content-Type': json }, '{"error":"No database"}', '{"error":"No database"}'],
};

/** What a phone makes of replies and documents that do not come as they should. */
export async function phoneTransfers(day: TestContext, app: Stage, platform: Platform): Promise<void> {
  await using phone = await Handset.with(app, platform);
  const user = await phone.start();

  await day.test('a document that breaks off goes to the browser, and opens once it is whole', async () => {
    await signIn(user.page, '+959700000003');
    await user.presses('My Docs', 'Regulations');
    phone.now.breaksOff = true;
    await user.text('Employee Handbook').click();
    await until(() => phone.opened.some((address) => address.startsWith('http')), 'The browser was not opened');
    phone.now.breaksOff = false;
    await user.text('Employee Handbook').click();
    await until(() => phone.opened.some((file) => file.startsWith(phone.disk)), 'The document was not opened');
    assert.deepEqual(phone.bridge.faults, []);
  });

  const answering = createServer((request, response) => {
    if (request.url === '/' && request.method === 'HEAD') phone.now.lacksIssuer = false;
    const [status, headers, body] = replies[decodeURIComponent(request.url!.slice(1)) || 'nothing'];
    response.writeHead(status, headers).end(body);
  });
  await using server = await listening(answering);
  const address = `http://localhost:${portOf(server)}/`;

  await day.test('the phone gives a request up when the app does', async () => {
    assert.equal(await limitOf(user.page, `${address}null`), 60_000);
  });

  await day.test('a server that sends its own certificate alone is reached', async () => {
    phone.now.lacksIssuer = true;
    assert.equal(await post(user.page, `${address}a%20page`), '<p>Closed</p>');
    phone.now.lacksIssuer = false;
  });

  for (const [name, [, , , read]] of Object.entries(replies)) {
    await day.test(`${name} comes as it was sent`, async () => {
      assert.equal(await post(user.page, address + encodeURIComponent(name)), read);
    });
  }
}

/** How long the phone waits for a server before it gives a request up. */
function limitOf(page: Page, address: string): Promise<number> {
  return page.evaluate((address) => {
    const bridge = Reflect.get(window, 'Capacitor') as { toNative(...call: [string, string, object, object]): unknown };
    const { toNative } = bridge;
    return new Promise<number>((resolve) => {
      bridge.toNative = (plugin, method, options, answering) => {
        bridge.toNative = toNative;
        resolve(Reflect.get(options, 'readTimeout'));
        return toNative(plugin, method, options, answering);
      };
      void fetch(address, { method: 'POST', body: '{}' });
    });
  }, address);
}

/** The text of a reply, as Angular reads it; "failed" when there is none. */
function post(page: Page, address: string): Promise<string> {
  return page.evaluate((address) => {
    const request = new XMLHttpRequest();
    request.open('POST', address);
    request.responseType = 'text';
    request.send('{}');
    return new Promise<string>((resolve) => {
      request.onload = () => resolve(request.response);
      request.onerror = () => resolve('failed');
    });
  }, address);
}
