import { inject } from '@angular/core';
import { type AppEvents, Events } from '@/providers/events';
import type { ChatChannel } from '@/records/chat/chat';

/** Tells a screen that shows a group what the screens above it change in that group, and not in another one. */
export function followGroup(key: () => number, change: (changes: Partial<ChatChannel>) => void): void {
  const events = inject(Events);
  const follow = <E extends keyof AppEvents>(name: E, changes: (payload: AppEvents[E]) => Partial<ChatChannel>) =>
    events.on(name, (payload, about = key()) => payload !== '' && about === key() && change(changes(payload)));
  follow('getchanggroupname', (t2) => ({ t2 }));
  follow('updateClass', (isClassGroup) => ({ isClassGroup }));
  follow('classStatusChange', (isClassActive) => ({ isClassActive }));
  follow('transferSyskey', (admin) => ({ t15: String(admin) }));
}
