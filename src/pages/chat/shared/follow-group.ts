import { inject } from '@angular/core';
import { Events } from '@/providers/events';
import type { ChatChannel } from '@/records/chat/chat';

/** Tells a screen that shows a group what the screens above it change in that group. */
export function followGroup(change: (changes: Partial<ChatChannel>) => void): void {
  const events = inject(Events);
  events.on('getchanggroupname', (t2) => t2 && change({ t2 }));
  events.on('updateClass', (isClassGroup) => change({ isClassGroup }));
  events.on('classStatusChange', (isClassActive) => change({ isClassActive }));
  events.on('transferSyskey', (admin) => admin && change({ t15: String(admin) }));
}
