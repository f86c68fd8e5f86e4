import type { LiveEvents } from '@/platform/network/live-events';
import type { Sandbox } from '@sandbox/sandbox';

/** The live event channel of a test's own sandbox. */
export function sandboxLiveEvents({ live }: Sandbox): Pick<LiveEvents, keyof LiveEvents> {
  return {
    connect: () => undefined,
    close: () => undefined,
    emit: (event, data) => live.receive(event, data),
    on: (event, hear) => live.connect((name, data) => name === event && hear(data as Parameters<typeof hear>[0])),
  };
}
