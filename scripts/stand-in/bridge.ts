import type { Platform } from '../phone-project.ts';
import { type Act, nativeSide } from './native/index.ts';
import type { NativeFailure, Phone } from './native/native.ts';
import { installedPlugins, type Plugin } from './plugins.ts';

/** A call of the app, as Capacitor's bridge sends it. */
interface Call {
  callbackId: string;
  pluginId: string;
  methodName: string;
  options: Record<string, unknown>;
}

interface Event {
  plugin: string;
  name: string;
  data: object;
}

/** Options that a plugin's own code adds, and its native side does not read. */
const unread = ['isSQL92'];

type Reply = (message: object) => void;

/** Takes the app's calls to its plugins, and tells it of events. It outlives the app. */
export class Bridge {
  /** Calls that a real phone would refuse or misread. */
  readonly faults: string[] = [];
  readonly plugins: Map<string, Plugin>;
  private readonly acts: Record<string, Record<string, Act>>;
  private readonly reply: Reply;
  private readonly listeners = new Map<string, { plugin: string; event: string }>();
  private waiting: Event[] = [];

  constructor(platform: Platform, phone: Omit<Phone, 'emit' | 'platform'>, reply: Reply) {
    this.plugins = installedPlugins(platform);
    this.acts = nativeSide({ ...phone, platform, emit: (...event) => this.emit(...event) });
    this.reply = reply;
  }

  /** Tells the app of an event. One to be kept waits for its first listener, also for one of the next start. */
  emit(plugin: string, name: string, data: object, isKept = false): void {
    const hearing = [...this.listeners].filter(([, heard]) => heard.plugin === plugin && heard.event === name);
    if (isKept && hearing.length === 0) this.waiting.push({ plugin, name, data });
    for (const [callbackId] of hearing) {
      this.reply({ callbackId, pluginId: plugin, methodName: 'addListener', save: true, success: true, data });
    }
  }

  hears(plugin: string, event: string): boolean {
    return [...this.listeners.values()].some((heard) => heard.plugin === plugin && heard.event === event);
  }

  /** The page has gone, and with it all that listened. */
  forget(): void {
    this.listeners.clear();
  }

  async take(call: Call): Promise<void> {
    const { callbackId, pluginId, methodName, options } = call;
    if (methodName === 'addListener') return this.listen(callbackId, pluginId, String(options['eventName']));
    if (methodName === 'removeListener') return void this.listeners.delete(String(options['callbackId']));
    const answer = (result: object) => this.reply({ callbackId, pluginId, methodName, save: false, ...result });
    const goOn = (data: object) => answer({ success: true, data, save: true });
    try {
      const data = (await this.find(call)(options, goOn)) ?? {};
      const isOpen = this.plugins.get(pluginId)?.methods.get(methodName) === 'callback';
      answer({ success: true, data, save: isOpen });
    } catch (failure) {
      const { message, code, data } = failure as NativeFailure;
      answer({ success: false, error: { message, code, data } });
    }
  }

  private listen(callbackId: string, plugin: string, event: string): void {
    this.listeners.set(callbackId, { plugin, event });
    const [kept, others] = [true, false].map((isHeard) =>
      this.waiting.filter((one) => (one.plugin === plugin && one.name === event) === isHeard),
    );
    this.waiting = others;
    for (const { data } of kept) this.emit(plugin, event, data);
  }

  private find({ pluginId, methodName, options }: Call): Act {
    const plugin = this.plugins.get(pluginId);
    const fault = (words: string) => {
      this.faults.push(`${pluginId}.${methodName} ${words}`);
      throw new Error(words);
    };
    if (!plugin?.methods.has(methodName)) return fault('is no method of the installed plugin');
    const odd = Object.keys(options).filter((name) => !plugin.words.has(name) && !unread.includes(name));
    if (odd.length > 0) return fault(`does not read ${odd.join(', ')}`);
    return this.acts[pluginId]?.[methodName] ?? fault('is not in the stand-in yet');
  }
}
