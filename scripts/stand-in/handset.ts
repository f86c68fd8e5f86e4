import { copyFileSync, mkdirSync, mkdtempSync, readdirSync, renameSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync, type SQLInputValue } from 'node:sqlite';
import { setTimeout } from 'node:timers/promises';
import { type BrowserContext, devices } from 'playwright';
import { Person } from '../person.ts';
import type { Platform } from '../phone-project.ts';
import type { Stage } from '../stage.ts';
import { Bridge } from './bridge.ts';
import type { Circumstances, Phone } from './native/native.ts';
import { olderFolder } from './native/sqlite.ts';
import { putBridgeIntoPage } from './page-bridge.ts';
import { webServer } from './web-server.ts';

const origin = 'https://localhost';

const browserOf = { android: devices['Pixel 7'], ios: devices['iPhone 15'] };

/** A push as its sender gives it: the words that show, and fields for the app. */
export interface Push {
  id: string;
  title: string;
  fields: Record<string, string>;
}

/** Waits for something that no screen shows. */
export async function until(isSo: () => boolean, failure: string): Promise<void> {
  const end = Date.now() + 30_000;
  while (!isSo()) {
    if (Date.now() > end) throw new Error(failure);
    await setTimeout(50);
  }
}

/**
 * A phone with the app. Chromium runs the built app and Capacitor's own bridge; the native side of the plugins is played on
 * this computer. What the app has stored stays when it ends.
 *
 *     await using phone = await Handset.with(app, 'android');
 *     const user = await phone.start();
 *     phone.now.refused.add('camera');
 *
 * `now` holds what the phone's user allows, takes and chooses, and what the phone has. After each step, `bridge.faults` must be
 * empty: it tells of calls that the installed plugins do not know.
 */
export class Handset implements AsyncDisposable {
  readonly now: Circumstances = {
    refused: new Set(),
    storageQuestions: 0,
    isOnline: true,
    deadConnections: 0,
    lacksIssuer: false,
    breaksOff: false,
    isCovered: true,
    isInFront: true,
    hasRoom: true,
    isLocated: true,
    isOlder: false,
    position: { latitude: 16.8253, longitude: 96.1289 },
    biometry: 'finger',
    isRecognised: true,
    isInCamera: false,
    chosen: [],
    phrases: [],
    letters: 1,
    textZoom: 1,
    badge: 0,
    contacts: [],
    events: [],
  };
  /** What the app has handed to other apps: addresses, and files of the disk. */
  readonly opened: string[] = [];
  /** The folder on this computer that stands for the phone's disk. */
  readonly disk = mkdtempSync(join(tmpdir(), 'phone-'));
  private readonly stores: Phone['stores'] = { preferences: new Map(), secrets: new Map() };
  readonly bridge: Bridge;
  readonly platform: Platform;
  private readonly context: BrowserContext;
  private user?: Person;

  private constructor(platform: Platform, context: BrowserContext) {
    this.platform = platform;
    this.context = context;
    const { disk, now, opened, stores } = this;
    this.bridge = new Bridge(platform, { disk, now, opened, stores }, (message) => {
      const hear = (text: string) => Reflect.get(window, 'hearNative')(text);
      // The app may have ended before its answer comes.
      this.user?.page.evaluate(hear, JSON.stringify(message)).catch(() => undefined);
    });
  }

  static async with({ browser, folder, sandboxPort }: Stage, platform: Platform): Promise<Handset> {
    const { userAgent } = browserOf[platform];
    const context = await browser.newContext({ userAgent, viewport: { width: 390, height: 844 } });
    const phone = new Handset(platform, context);
    await context.addInitScript({ content: `sandboxPort = ${sandboxPort}` });
    await context.exposeFunction('callNative', (call: string) => phone.bridge.take(JSON.parse(call)));
    await putBridgeIntoPage(context, platform, [...phone.bridge.plugins.values()]);
    // A page outside the app opens in the phone's browser, a number in its dialer.
    await context.route(
      (address) => address.origin !== origin,
      (route) => {
        if (!route.request().isNavigationRequest()) return route.fallback();
        phone.opened.push(route.request().url());
        return route.fulfill({ status: 204 });
      },
    );
    await context.route(`${origin}/**`, webServer(folder, phone));
    return phone;
  }

  /** Starts the app anew, as a tap on its icon does once it has ended. An old web view gets no further than a page that says so. */
  async start({ isOld = false } = {}): Promise<Person> {
    await this.end();
    const textZoom = this.platform === 'android' ? this.now.letters : 1;
    Object.assign(this.now, { isCovered: true, isInFront: true, textZoom });
    this.user = new Person(await this.context.newPage());
    if (isOld) await this.user.page.addInitScript(() => (CSS.supports = () => false));
    await this.user.page.goto(origin);
    await until(() => !this.now.isCovered, 'The start screen stays over the app');
    return this.user;
  }

  /** Ends the app in the middle of whatever it does, as a phone does that needs its room. */
  async end(): Promise<void> {
    const page = this.user?.page;
    this.user = undefined;
    this.bridge.forget();
    await page?.close();
  }

  /**
   * Updates the app from an older version, which has left what the app had stored where it kept it, and with that a log entry
   * that waits, its photo, and what is of no use any more.
   */
  async update(entry: Record<string, SQLInputValue>, photo: string): Promise<Person> {
    await this.end();
    const isAndroid = this.platform === 'android';
    if (isAndroid) rmSync(join(this.disk, 'external'), { recursive: true, force: true });
    for (const name of ['zelkPhotos', 'zelkPhoto', 'zelkjson']) {
      const kept = join(this.disk, isAndroid ? name : `Documents/${name}`);
      mkdirSync(kept, { recursive: true });
      copyFileSync(photo, join(kept, String(entry['t17'])));
    }

    const folder = join(this.disk, olderFolder[this.platform]);
    mkdirSync(folder, { recursive: true });
    renameSync(join(this.disk, 'databases/riredoreda.daSQLite.db'), join(folder, 'riredoreda.da'));
    using records = new DatabaseSync(join(folder, 'riredoreda.da'));
    records.exec('DROP TABLE outbox');
    const names = Object.keys(entry);
    const places = names.map(() => '?');
    records.prepare(`INSERT INTO dailyLog (${names}) VALUES (${places})`).run(...Object.values(entry));

    using values = new DatabaseSync(join(folder, '_ionicstorage'));
    values.exec('CREATE TABLE _ionickv (id INTEGER PRIMARY KEY, key UNIQUE, value)');
    const insert = values.prepare('INSERT INTO _ionickv (key, value) VALUES (?, ?)');
    for (const store of Object.values(this.stores)) {
      for (const [key, value] of store) insert.run(key.split('_').at(-1)!, value);
      store.clear();
    }
    return this.start();
  }

  /** Ends the app behind the camera, in which the user then takes a picture: it comes with the next start, as Android has it. */
  async endBehindCamera(picture: string): Promise<void> {
    await this.end();
    this.now.isInCamera = false;
    const path = join(this.disk, 'late.jpg');
    copyFileSync(picture, path);
    const data = { path, webPath: `${origin}/_capacitor_file_${path}` };
    const result = { pluginId: 'Camera', methodName: 'getPhoto', success: true, data };
    this.bridge.emit('App', 'appRestoredResult', result, true);
  }

  /** Presses Android's back button. */
  async back(): Promise<void> {
    const { page } = this.user!;
    if (!this.bridge.hears('App', 'backButton')) return void (await page.goBack());
    this.bridge.emit('App', 'backButton', { canGoBack: false });
    await page.evaluate(() => document.dispatchEvent(new Event('backbutton')));
  }

  /** Sends the app to the background, or brings it back. */
  async show(isInFront: boolean): Promise<void> {
    this.now.isInFront = isInFront;
    await this.user!.page.evaluate((isInFront) => {
      Object.defineProperty(document, 'hidden', { configurable: true, value: !isInFront });
      document.dispatchEvent(new Event('visibilitychange'));
    }, isInFront);
  }

  /** Takes the phone's network away, or gives it back. */
  async connect(isOnline: boolean): Promise<void> {
    this.now.isOnline = isOnline;
    await this.context.setOffline(!isOnline);
    const connectionType = isOnline ? 'wifi' : 'none';
    this.bridge.emit('Network', 'networkStatusChange', { connected: isOnline, connectionType });
  }

  /** A push reaches the open app. An iPhone may report it twice. */
  receive({ id, title, fields }: Push): void {
    const tell = (notification: object) =>
      this.bridge.emit('FirebaseMessaging', 'notificationReceived', { notification }, true);
    const data = { ...fields, ...(this.platform === 'ios' && { 'gcm.message_id': id }) };
    tell({ id, title, body: '', data });
    if (this.platform === 'ios') tell({ data });
  }

  /** The user taps a push that the phone shows. It waits for the app, where that has ended. */
  tap({ id, title, fields }: Push): void {
    const notification =
      this.platform === 'ios'
        ? { id, title, body: '', data: { ...fields, 'gcm.message_id': id } }
        : { id, data: fields };
    const data = { actionId: 'tap', notification };
    this.bridge.emit('FirebaseMessaging', 'notificationActionPerformed', data, true);
  }

  /** All that the phone holds of the app: the stored values, the rows of the databases and the files. */
  remains(): string {
    const paths = readdirSync(this.disk, { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile())
      .map(({ parentPath, name }) => join(parentPath, name));
    const isDatabase = (path: string) => path.endsWith('.db');
    const rows = paths.filter(isDatabase).flatMap(contentsOf);
    return JSON.stringify([
      ...this.stores.preferences,
      ...this.stores.secrets,
      rows,
      paths.filter((path) => !isDatabase(path)),
    ]);
  }

  async [Symbol.asyncDispose](): Promise<void> {
    await this.context.close();
    rmSync(this.disk, { recursive: true });
  }
}

/** Every row of a database. */
function contentsOf(path: string): object[] {
  using database = new DatabaseSync(path, { readOnly: true });
  const tables = database.prepare("SELECT name FROM sqlite_master WHERE type = 'table'").all();
  return tables.flatMap(({ name }) => database.prepare(`SELECT * FROM ${name}`).all());
}
