import { isPhone } from '@/platform/phone';
import { parseJson } from '@/records/reader';

/** What a phone's native side answers a plugin's call, among them the requests to servers. */
interface Answer {
  pluginId: string;
  data?: { data?: unknown; headers?: Record<string, string> };
}

/** The ways by which answers reach the page: an iPhone calls the one, Android the other. */
interface Bridge {
  Capacitor: { fromNative(answer: Answer): void };
  androidBridge?: { onmessage(message: { data: string }): void };
}

/**
 * Lets replies arrive as their servers sent them. Capacitor's bridge would take a null for a broken connection and round long
 * keys; on an iPhone an empty body comes as the words of a failure. Called before the first request.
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
    }
    take(answer);
  };
  // No number of the page could hold a long key. On an iPhone it is one before the page sees it.
  if (androidBridge) androidBridge.onmessage = ({ data }) => bridge.fromNative(parseJson(data) as Answer);
}
