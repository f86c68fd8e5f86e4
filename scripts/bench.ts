import { gzipSync } from 'node:zlib';
import type { CDPSession, Page } from 'playwright';
import { buildAside } from './build.ts';
import { newPhone, signIn, type Stage, stage } from './stage.ts';

/** How many times slower than this computer the phone is. */
const slowdown = 4;
const rounds = 5;
const employee = '+959700000003';

/** The buttons that are pressed one after the other from the home screen, each opening a screen; "" goes back. */
const walk = [
  ...['My Office', 'Requests', 'Leave', '', 'Claim', '', 'Travel', '', '', 'Surveys', '', 'Reservations', '', ''],
  ...['My Day', '', 'My Team', '', 'Collaboration', '', 'My Docs', '', 'My Finance', '', 'eID', ''],
];

/** Lists that come whole: their screens, and the operations that fill them. */
const wholeLists = {
  RequestleavePage: 'searchLeavetaken',
  LocationlistPage: 'getLocationDataAdmin',
  HandoverPersonListPage: 'getEmployeeListForHandOverLeave',
  AbsentListPage: 'getAbsenceList',
};

/** What is on the screen when a start has come that far. */
const marks = {
  signIn: 'page-register ion-input input',
  home: 'page-home app-tile-grid button',
  timeIn: 'page-home button.time:enabled',
};

if (import.meta.main) {
  await using app = await stage(await buildAside('bench'));
  console.log(`The optimised build, on a processor slowed ${slowdown} times; medians of ${rounds} rounds:`);
  console.table(await bench(app));
}

async function bench(app: Stage): Promise<Record<string, string>> {
  const starts = [];
  const presses: Record<'first' | 'again', number[]>[] = [];
  for (let round = 0; round < rounds; round++) {
    const fresh = await timedPhone(app);
    const first = await timedStart(fresh, app.address, marks.signIn);
    await signIn(fresh, employee);
    // The same phone would still have the compiled code in its memory.
    const page = await timedPhone(app, fresh);
    await fresh.context().close();
    const stored = await timedStart(page, app.address, marks.home, marks.timeIn);
    starts.push({ first, stored });
    await slow(page, async () => presses.push({ first: await walkAround(page), again: await walkAround(page) }));
    await page.context().close();
  }
  const ms = (times: number[]) => `${median(times).toFixed(0)} ms`;
  return {
    'Start to the sign-in screen': `${ms(starts.map(({ first }) => first.times[0]))}; ${starts[0].first.load}`,
    'Start to the stored home screen': `${ms(starts.map(({ stored }) => stored.times[0]))}; ${starts[0].stored.load}`,
    '… until Time In can be pressed': ms(starts.map(({ stored }) => stored.times[1])),
    'Press to a drawn screen, the first time': ms(presses.map(({ first }) => median(first))),
    '… the slowest': ms(presses.map(({ first }) => Math.max(...first))),
    '… again': ms(presses.map(({ again }) => median(again))),
    'A message arrives among 2,000, and the screen stands still for': ms(await arrivals(app)),
    ...Object.fromEntries(
      (await freezes(app)).map(([screen, times]) => [`… as ${screen} shows 2,000 rows`, ms(times)]),
    ),
    'After 200 screens opened and closed': await growth(app),
  };
}

async function timedPhone(app: Stage, like?: Page): Promise<Page> {
  const page = await newPhone(app, like);
  await page.addInitScript(`window.drawn = ${drawn}`);
  return page;
}

/** Starts an app: when each of the marks is drawn, and the code that has come until the first is. */
async function timedStart(page: Page, address: string, ...selectors: string[]) {
  const watching = await page.addInitScript((selectors) => {
    // For an inspector, which no phone has, V8 parses a whole file again to place an error that is made as it loads.
    Reflect.deleteProperty(Error, 'stackTraceLimit');
    const shows = (selector: string) =>
      !!document.querySelector(selector)?.checkVisibility({ opacityProperty: true, visibilityProperty: true });
    Object.assign(window, { marks: Promise.all(selectors.map((selector) => drawn(() => shows(selector)))) });
  }, selectors);
  const times = await slow(page, async () => {
    await page.goto(address);
    return page.evaluate<number[]>('window.marks');
  });
  await watching.dispose();
  const files = await page.evaluate(
    (until) =>
      (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
        .filter(({ name, responseEnd }) => responseEnd < until && /\.(js|css)$/.test(name))
        .map(({ name }) => name),
    times[0],
  );
  const sizes = await Promise.all(files.map(async (file) => gzipSync(await (await fetch(file)).bytes()).length));
  return { times, load: `${files.length} files, ${(sizes.reduce((sum, size) => sum + size) / 1000).toFixed(0)} kB` };
}

/** How long each screen of the walk takes to be drawn. Before each press the user looks for a moment. */
async function walkAround(page: Page, moment = 1000): Promise<number[]> {
  const times = [];
  for (const label of walk) {
    const screen = page.locator('ion-nav > .ion-page').last();
    const button = label ? screen.getByRole('button', { name: label }).first() : screen.locator('ion-back-button');
    await button.waitFor();
    if (label) await page.waitForTimeout(moment);
    const time = await button.evaluate(timedPress);
    if (label) times.push(time);
  }
  return times;
}

/** Runs in the page. */
async function timedPress(button: HTMLElement): Promise<number> {
  const pressed = performance.now();
  await new Promise((changed) => {
    document.querySelector('ion-nav')!.addEventListener('ionNavDidChange', changed, { once: true });
    button.click();
  });
  return (await drawn()) - pressed;
}

/** Runs in the page: the time when the first frame in which something is so has been painted. */
function drawn(isSo = () => true): Promise<number> {
  return new Promise((resolve) => {
    // An observer hears of a frame after all its scripts. An animation frame would be the one after.
    const frame = new ResizeObserver(() => {
      frame.disconnect();
      if (isSo()) setTimeout(() => resolve(performance.now()));
      else requestAnimationFrame(look);
    });
    const look = () => frame.observe(document.documentElement);
    if (document.documentElement) look();
    else requestAnimationFrame(look);
  });
}

/** How long the screen stands still for each message that arrives in a conversation of one long day. */
async function arrivals(app: Stage): Promise<number[]> {
  const page = await timedPhone(app);
  await page.goto(app.address);
  await signIn(page, employee);
  const [group, colleague] = [504, 7002];
  const said = { channelKey: group, t5: colleague, t2: 'Please send your reports before five.', t7: '20260101' };
  const data = Array.from({ length: 2000 }, (_, place) => ({ ...said, syskey: 1_000_000 + place }));
  const headers = { 'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': '*' };
  await page.route(/getConversationForAll/, (route) => route.fulfill({ headers, json: { data } }));
  await page.getByRole('button', { name: 'Collaboration' }).click();
  await page.getByText('Sales Team').click();
  await page.getByText(said.t2).last().waitFor();

  const { sessionID } = JSON.parse(await page.evaluate("localStorage['CapacitorStorage.userData']"));
  const body = JSON.stringify({ ...said, sessionID, n20: group });
  const times: number[] = [];
  await slow(page, async () => {
    for (let round = 0; round < rounds; round++) {
      await page.waitForTimeout(1000);
      const standstill = page.evaluate(longestTask, 1000);
      await fetch(`http://localhost:${app.sandboxPort}/chat/serviceChat/sendMessage1`, { method: 'POST', body });
      times.push(await standstill);
    }
  });
  await page.context().close();
  return times;
}

/** How long the screen stands still as each of the lists comes with 2,000 rows. */
async function freezes(app: Stage): Promise<[screen: string, times: number[]][]> {
  const found: [string, number[]][] = [];
  for (const [screen, operation] of Object.entries(wholeLists)) {
    const times = [];
    for (let round = 0; round < rounds; round++) times.push(await longListOpens(app, screen, operation));
    found.push([screen, times]);
  }
  return found;
}

async function longListOpens(app: Stage, screen: string, operation: string): Promise<number> {
  const page = await newPhone(app);
  const asked = Promise.withResolvers<void>();
  await page.route(`**/${operation}`, async (route) => {
    const response = await route.fetch();
    const reply: Record<string, unknown> = await response.json();
    const [name, rows] = Object.entries(reply).find(([, value]) => Array.isArray(value)) as [string, object[]];
    const many = Array.from({ length: 2000 }, (_, row) => ({ ...rows[row % rows.length], syskey: row + 1 }));
    asked.resolve();
    // The screen itself is there before its rows are.
    await page.waitForTimeout(1000);
    await route.fulfill({ response, json: { ...reply, [name]: many } });
  });
  const time = await slow(page, async () => {
    await page.goto(`${app.address}#/${screen}`);
    await asked.promise;
    await page.waitForTimeout(900);
    return page.evaluate(longestTask, 3000);
  });
  await page.context().close();
  return time;
}

/** Runs in the page: the longest time, within some milliseconds, in which it has answered nothing. */
async function longestTask(patience: number): Promise<number> {
  const { port1, port2 } = new MessageChannel();
  const begun = performance.now();
  let [before, longest] = [begun, 0];
  while (before < begun + patience) {
    await new Promise((resolve) => {
      port1.onmessage = resolve;
      port2.postMessage(undefined);
    });
    const now = performance.now();
    [before, longest] = [now, Math.max(longest, now - before)];
  }
  return longest;
}

/** What 200 screens leave behind, once the code of all of them has come and run. */
async function growth(app: Stage): Promise<string> {
  const page = await timedPhone(app);
  await page.goto(app.address);
  await signIn(page, employee);
  const browser = await page.context().newCDPSession(page);
  const held = async (screens: number) => {
    for (let opened = 0; opened < screens;) opened += (await walkAround(page, 100)).length;
    await page.waitForTimeout(2000);
    // The debugger keeps what a sandbox build logs. A release logs nothing.
    await browser.send('Runtime.discardConsoleEntries');
    await browser.send('HeapProfiler.collectGarbage');
    const { usedSize: heap } = await browser.send('Runtime.getHeapUsage');
    const { jsEventListeners: listeners } = await browser.send('Memory.getDOMCounters');
    return { heap, listeners, data: heap - (await codeSize(browser)) };
  };
  const [before, after] = [await held(20), await held(200)];
  const more = (of: 'heap' | 'data') => `${(100 * (after[of] / before[of] - 1)).toFixed(0)} %`;
  const listeners = after.listeners - before.listeners;
  return `${more('heap')} more heap (${more('data')} without compiled code), ${listeners} more listeners`;
}

/** The bytes of the heap that are compiled code: the browser makes faster and larger code of whatever runs often. */
async function codeSize(browser: CDPSession): Promise<number> {
  let text = '';
  const take = ({ chunk }: { chunk: string }) => (text += chunk);
  browser.on('HeapProfiler.addHeapSnapshotChunk', take);
  await browser.send('HeapProfiler.takeHeapSnapshot');
  browser.off('HeapProfiler.addHeapSnapshotChunk', take);
  const { snapshot, nodes } = JSON.parse(text);
  const { node_fields: fields, node_types: types } = snapshot.meta;
  const [type, size] = [fields.indexOf('type'), fields.indexOf('self_size')];
  let bytes = 0;
  for (let node = 0; node < nodes.length; node += fields.length) {
    if (types[type][nodes[node + type]] === 'code') bytes += nodes[node + size];
  }
  return bytes;
}

async function slow<T>(page: Page, work: () => Promise<T>): Promise<T> {
  const browser = await page.context().newCDPSession(page);
  await browser.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  try {
    return await work();
  } finally {
    await browser.send('Emulation.setCPUThrottlingRate', { rate: 1 });
    await browser.detach();
  }
}

function median(values: number[]): number {
  return values.toSorted((one, other) => one - other)[values.length >> 1];
}
