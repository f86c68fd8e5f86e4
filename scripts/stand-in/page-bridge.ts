import { readFileSync } from 'node:fs';
import type { BrowserContext } from 'playwright';
import config from '../../capacitor.config.ts';
import type { Platform } from '../phone-project.ts';
import type { Plugin } from './plugins.ts';

/** Both platforms have the same one. */
const bridge = 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js';

interface Header {
  name: string;
  methods: { name: string; rtype?: string }[];
}

/** What Capacitor puts into the page before the app's own code. */
export async function putBridgeIntoPage(context: BrowserContext, platform: Platform, plugins: Plugin[]): Promise<void> {
  const headers = plugins.map(({ name, methods }): Header => ({
    name,
    methods: Array.from(methods, ([name, type]) => (type === 'none' ? { name } : { name, rtype: type })),
  }));
  const httpEnabled = config.plugins.CapacitorHttp.enabled;
  await context.addInitScript(prepare, { platform, httpEnabled });
  await context.addInitScript({ content: readFileSync(bridge, 'utf8') });
  await context.addInitScript(declare, headers);
}

type Send = (call: string) => void;

/** Runs in the page: the doors to the native side that each phone's web view has. */
function prepare({ platform, httpEnabled }: { platform: Platform; httpEnabled: boolean }): void {
  // Some makers' web views lack it.
  if (platform === 'android') Reflect.deleteProperty(URL, 'canParse');
  const send = Reflect.get(window, 'callNative') as Send;
  const androidBridge = { postMessage: send, onmessage: (_: { data: string }) => undefined };
  const doors = {
    android: {
      androidBridge,
      hearNative: (data: string) => androidBridge.onmessage({ data }),
      CapacitorHttpAndroidInterface: { isEnabled: () => httpEnabled },
      CapacitorCookiesAndroidInterface: { isEnabled: () => false },
    },
    ios: {
      CapacitorNativeConfig: { cookiesEnabled: false, httpEnabled },
      hearNative: (data: string) => Reflect.get(window, 'Capacitor').fromNative(JSON.parse(data)),
      webkit: { messageHandlers: { bridge: { postMessage: (call: object) => send(JSON.stringify(call)) } } },
    },
  };
  Object.assign(window, doors[platform], {
    WEBVIEW_SERVER_URL: location.origin,
    Capacitor: { DEBUG: false, isLoggingEnabled: false, Plugins: {} },
  });
}

/** Runs in the page: the plugins, as the app finds them. */
function declare(headers: Header[]): void {
  const capacitor = Reflect.get(window, 'Capacitor');
  for (const { name, methods } of headers) {
    const plugin = { addListener: (event: string, hear: unknown) => capacitor.addListener(name, event, hear) };
    const call = ({ name: method, rtype }: Header['methods'][number]) =>
      rtype === 'promise'
        ? (options: object) => capacitor.nativePromise(name, method, options)
        : (options: object, hear: unknown) => capacitor.nativeCallback(name, method, options, hear);
    const others = methods.filter(({ name }) => !/^(add|remove)Listener$/.test(name));
    capacitor.Plugins[name] = Object.assign(
      plugin,
      Object.fromEntries(others.map((method) => [method.name, call(method)])),
    );
  }
  capacitor.PluginHeaders = headers;
}
