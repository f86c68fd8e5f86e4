import assert from 'node:assert/strict';
import type { TestContext } from 'node:test';
import { newPhone, type Stage } from './stage.ts';
import { openWebKit } from './webkit.ts';

/** Screens, each with a line that shows once it stands. */
const screens = {
  RegisterPage: 'Vantor Zelk',
  HomePage: 'Check In',
  MessagePage: 'See you at the gate at nine.',
  ChatPage: 'Earlier messages',
  PopoverCheckinPage: 'Details',
  SettingpopoverPage: 'Cloud',
  RequestdailylogPage: 'Stocktaking',
  RequestleavePage: '2 days of casual leave submitted',
  RequestleavenewPage: 'Handover Person',
  PayslipdetailPage: 'Income tax',
  PendingmainPage: 'Overtime',
  MyteaminfoPage: 'Sales Executive',
};

/** Opens screens in WebKit: without an error, and with no line or window more than a tenth higher than in Chromium. */
export async function looksInWebKit(test: TestContext, app: Stage): Promise<void> {
  using webKit = await openWebKit();
  const chromium = await newPhone(app);
  for (const [name, line] of Object.entries(screens)) {
    await Promise.all([chromium, webKit].map((view) => view.goto(`${app.address}?${name}#/${name}`)));
    const look = async () => {
      const [usual, seen] = await Promise.all([chromium.evaluate(measure), webKit.evaluate(measure)]);
      const isThere = [usual, seen].every(({ heights }) => line in heights);
      const tooHigh = Object.entries(seen.heights).filter(([text, height]) => height > usual.heights[text] * 1.1 + 1);
      assert.deepEqual(
        { name, isThere, errors: seen.errors, tooHigh },
        { name, isThere: true, errors: [], tooHigh: [] },
      );
    };
    // A busy machine takes a while until both have drawn all.
    await test.waitFor(look, { interval: 200, timeout: 60_000 });
  }
}

/** Runs in the page: the heights of its lines and windows, and what went wrong. */
function measure() {
  const heights: Record<string, number> = {};
  for (const element of document.querySelectorAll<HTMLElement>('body *')) {
    const text = element.textContent.trim();
    if (!text || element.childElementCount > 0 || getComputedStyle(element).display === 'inline') continue;
    const range = document.createRange();
    range.selectNodeContents(element);
    const lines = new Set(Array.from(range.getClientRects(), ({ top }) => Math.round(top))).size;
    if (lines > 0) heights[text] = element.offsetHeight / lines;
  }
  for (const element of document.querySelectorAll<HTMLElement>('ion-modal > .ion-page, ion-popover > .ion-page')) {
    heights[element.localName] = element.offsetHeight;
  }
  return { heights, errors: Reflect.get(window, 'errors') as string[] };
}
