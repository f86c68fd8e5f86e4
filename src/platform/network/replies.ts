import { isPhone, platformName } from '@/platform/phone';
import { parseJson } from '@/records/reader';

/** How long a connection may stand still before its server counts as out of reach, in milliseconds. */
export const patience = 60_000;

/** How long a request may take whose body or reply is still on its way: a slow network brings a long one in minutes. */
export const transferPatience = 5 * patience;

/** How long the app waits for a reply. A phone gives up by itself when the connection stands still. */
export const replyPatience = isPhone ? transferPatience : patience;

/** What a phone's native side answers a plugin's call, among them the requests to servers. */
interface Answer {
  pluginId: string;
  data?: { data?: unknown; headers?: Record<string, string> };
}

/** The ways by which answers reach the page: an iPhone calls the one, Android the other. */
interface Bridge {
  /** The web view's own `fetch`, in whose place Capacitor has put another. */
  CapacitorWebFetch: typeof fetch;
  Capacitor: {
    fromNative(answer: Answer): void;
    nativePromise(plugin: string, method: string, options?: object): Promise<unknown>;
  };
  androidBridge?: { onmessage(message: { data: string }): void };
}

/**
 * Lets replies arrive as their servers sent them. Capacitor's bridge would take a null for a broken connection and round long
 * keys; on an iPhone an empty body comes as the words of a failure, and a record's fields in another order each time. And lets
 * the phone give up a request when the app does: it would go on for minutes, and arrive after what was sent in its place.
 * Called before the first request.
 */
export function mendReplies(): void {
  if (!isPhone) return;
  const { androidBridge, Capacitor: bridge } = window as unknown as Bridge;
  const take = bridge.fromNative;
  bridge.fromNative = (answer) => {
    const { pluginId, data: reply } = answer;
    if (pluginId === 'CapacitorHttp' && reply) {
      const isEmpty = reply.headers?.['content-length'] === '0';
      reply.data = isEmpty ? '' : (reply.data ?? '');
      if (platformName === 'ios') reply.data = inOrder(reply.data);
    }
    take(answer);
  };
  const ask = bridge.nativePromise;
  // An iPhone takes the first limit, where there is one, for the whole.
  const limits = { readTimeout: patience, ...(platformName === 'android' && { connectTimeout: patience / 2 }) };
  bridge.nativePromise = (plugin, method, options) => {
    if (plugin !== 'CapacitorHttp') return ask(plugin, method, options);
    const request = { ...limits, ...options };
    return ask(plugin, method, request).catch(async (failure: { code?: string }) => {
      if (failure.code !== 'SSLHandshakeException') throw failure;
      // Nothing has left yet.
      await learnIssuer(Reflect.get(request, 'url'));
      return ask(plugin, method, request);
    });
  };
  // No number of the page could hold a long key. An iPhone's project has a plugin that makes a text of it.
  if (androidBridge) androidBridge.onmessage = ({ data }) => bridge.fromNative(parseJson(data) as Answer);
}

/**
 * Some servers leave out the certificate that vouches for their own. A web view fetches it, and Android's HTTP client does not,
 * but knows it once the web view has been there.
 */
async function learnIssuer(url: string): Promise<void> {
  const { CapacitorWebFetch: visit } = window as unknown as Bridge;
  const signal = AbortSignal.timeout(patience / 2);
  // Of a page, all would come, though nobody reads it.
  await visit(new URL(url).origin, { method: 'HEAD', mode: 'no-cors', signal }).catch(() => undefined);
}

/** Rows are compared as texts, which tell whether anything has changed. */
function inOrder(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(inOrder);
  if (!value || typeof value !== 'object') return value;
  const record = value as Record<string, unknown>;
  const names = Object.keys(record).sort();
  return Object.fromEntries(names.map((name) => [name, inOrder(record[name])]));
}
