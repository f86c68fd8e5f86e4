import { ApplicationRef, Component, ErrorHandler, Injector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { type Reply, type Sandbox, Unreachable } from '@sandbox/sandbox';
import axe from 'axe-core';
import type { ScreenName } from '@/app/screens';
import { titleOf } from '@/providers/screens/focus';
import { Navigation } from '@/providers/screens/navigation';
import type { Row } from '@/tour/row';
import { visit } from '@/tour/visit';
import { loose } from './loose';
import { drawApp, employee, signIn } from './open-screen';
import { isBusy, shownTexts } from './shown';

/** What a server says that answers nothing else. */
const refusal = 'Not at this hour.';

/** What becomes of the sandbox's replies. */
const distortions = {
  sound: (reply: Reply) => reply,
  loose: (reply: Reply) => (typeof reply === 'string' || reply instanceof Blob ? reply : JSON.stringify(loose(reply))),
  'status 500': () => {
    throw new Unreachable(500);
  },
  null: () => null,
  '{}': () => ({}),
  refused: () => ({ state: false, msgDesc: refusal }),
};

const nonsense = /undefined|null(?![a-z])|NaN|Invalid Date|\[object /;

/** Declares the tests of an area's tour: each screen opens on the sandbox's replies, on loose and on failing ones. */
export function tour(rows: Partial<Record<ScreenName, Row>>): void {
  describe('the tour', { timeout: 60_000 }, () => {
    it.each(Object.entries(rows) as [ScreenName, Row][])('%s', async (name, row) => {
      // Every visit reads the same time.
      vi.setSystemTime(new Date());
      const { server, texts } = await look(name, row, 'sound');
      expect.soft([...server.unknown], 'operations that the sandbox lacks').toEqual([]);
      expect.soft(await barriers(), 'what axe finds').toEqual([]);
      expect.soft(untitled(), 'screens whose title a screen reader does not hear').toEqual([]);
      expect.soft(await askedOnLeaving(), 'what is asked on leaving an untouched screen').toBeUndefined();
      if (server.requests.length === 0) return;

      expect.soft((await look(name, row, 'loose')).texts, 'what is read on loose replies').toEqual(texts);
      for (const replies of ['status 500', 'null', '{}', 'refused'] as const) await look(name, row, replies);
      if (row.how === 'dialog' || row.how === 'menu' || row.how === 'modal') return;
      expect.soft(await openedLate(name, row), 'what late answers open over the next screen').toEqual([]);
    });
  });
}

/** What lies under the screen in place of the home screen, which has its own row. */
@Component({ selector: 'app-ground', template: '' })
class Ground {}

/** Where the user has gone from a screen that still waits for its answers. */
@Component({ selector: 'app-next', template: 'Next' })
class Next {}

/** Opens a screen and waits until it has come to rest: without an error, with something to read, and no nonsense. */
async function look(name: ScreenName, row: Row, replies: keyof typeof distortions) {
  const { server, errors } = await open(name, row, (server) => (server.distort = distortions[replies]));
  const { texts, unrest } = await atRest(server, errors);
  expect.soft(unrest, `unrest on ${replies} replies`).toBeUndefined();
  expect.soft(errors, `errors on ${replies} replies`).toEqual([]);
  expect
    .soft(
      texts.filter((text) => nonsense.test(text)),
      `nonsense on ${replies} replies`,
    )
    .toEqual([]);
  if (replies === 'refused') expect.soft(emptyLists(), 'lists that read as empty when they are refused').toEqual([]);
  return { server, texts };
}

/** What lists without rows say in place of the server's words, with a way to ask again. */
function emptyLists(): string[] {
  return [...document.querySelectorAll<HTMLElement>('app-list-status app-no-data')]
    .filter((list) => list.checkVisibility() && !(list.innerText.includes(refusal) && list.querySelector('ion-button')))
    .map((list) => list.innerText);
}

async function open(name: ScreenName, row: Row, prepare: (server: Sandbox) => void) {
  TestBed.resetTestingModule();
  localStorage.clear();
  const errors: unknown[] = [];
  const handleError = (error: unknown) => void errors.push(error);
  vi.spyOn(console, 'error').mockImplementation((...said) => handleError(said));
  standAtHeadOffice();
  const { server } = await drawApp({ prepare, providers: [{ provide: ErrorHandler, useValue: { handleError } }] });
  if (row.as !== 'nobody') await signIn(server, row.as ?? employee);
  await document.querySelector('ion-nav')!.setRoot(Ground);
  await visit(name, row, server, TestBed.inject(Injector));
  return { server, errors };
}

/** A question that holds the user on the open screen. */
async function askedOnLeaving(): Promise<string | undefined> {
  const leaving = TestBed.inject(Navigation).pop();
  await Promise.race([leaving, new Promise((resolve) => setTimeout(resolve, 1000))]);
  return document.querySelector('ion-alert')?.subHeader;
}

/** Leaves a screen before it has any answer for another one, and tells what the answers open over that. */
async function openedLate(name: ScreenName, row: Row): Promise<string[]> {
  let release!: () => void;
  const released = new Promise<void>((resolve) => (release = resolve));
  const { server, errors } = await open(name, row, (server) => {
    const respond = server.respond.bind(server);
    server.respond = (...request) => released.then(() => respond(...request));
  });
  const stack = document.querySelector('ion-nav')!;
  await stack.push(Next);
  release();
  await atRest(server, errors);
  const over = 'ion-action-sheet, ion-alert, ion-modal:not(.overlay-hidden), ion-popover:not(.overlay-hidden)';
  return [...document.querySelectorAll(`${over}, app-next ~ *`)].map(({ localName }) => localName);
}

/** What the app reads once nothing spins, and it has neither changed nor asked anything for a moment. */
export async function atRest(server: Sandbox, errors: unknown[] = []): Promise<{ texts: string[]; unrest?: string }> {
  const deadline = performance.now() + 15_000;
  let [before, calm] = ['', 0];
  for (;;) {
    await TestBed.inject(ApplicationRef).whenStable();
    await new Promise((resolve) => setTimeout(() => requestAnimationFrame(resolve), 20));
    const texts = shownTexts();
    const now = JSON.stringify([texts, server.requests.length]);
    const unrest = isBusy() ? 'still spins' : texts.length === 0 ? 'is empty' : now !== before && 'keeps changing';
    [before, calm] = [now, unrest ? 0 : calm + 1];
    if (calm === 4 || errors.length > 0) return { texts };
    if (unrest && performance.now() > deadline) return { texts, unrest: `The screen ${unrest}` };
  }
}

/** Where the app falls short of WCAG 2.2 AA. */
async function barriers(): Promise<string[]> {
  const runOnly = ['wcag2a', 'wcag2aa', 'wcag21a', 'wcag21aa', 'wcag22aa'];
  // A map is drawn by the map service.
  const app = { include: 'ion-app', exclude: 'google-map' };
  const { violations } = await axe.run(app, { runOnly, resultTypes: ['violations'], preload: false });
  return violations.flatMap(({ id, nodes }) =>
    nodes.map(({ html, failureSummary }) => `${id}: ${html} ${failureSummary}`),
  );
}

/** What is drawn as a part of another screen has no bar, and needs no title. */
function untitled(): string[] {
  const screens = [...document.querySelectorAll('ion-nav > :has(ion-header)')];
  return screens.filter((screen) => !titleOf(screen)).map(({ localName }) => localName);
}

function standAtHeadOffice(): void {
  const fix = { coords: { latitude: 16.8253, longitude: 96.1289, accuracy: 10 }, timestamp: Date.now() };
  vi.spyOn(navigator.geolocation, 'watchPosition').mockImplementation((tell) => {
    queueMicrotask(() => tell(fix as GeolocationPosition));
    return 0;
  });
  vi.spyOn(navigator.geolocation, 'getCurrentPosition').mockImplementation((tell) => tell(fix as GeolocationPosition));
}
