import { inject } from '@angular/core';
import type { MessageFields } from '@/providers/chat/message-kind';
import { Global } from '@/providers/global';
import type { ChatMessage } from '@/records/chat/chat';
import { Channel } from './channel';

/** What the user puts into a message. */
export type Content = Pick<ChatMessage, 't2' | 't3' | 't13' | 't14' | 't21'>;

const nothing: Content = { t2: '', t3: '', t13: '', t14: '', t21: -1 };

/** Makes messages for the open conversation. */
export function messageFields() {
  const { me, isGroup, key, data } = inject(Channel);
  const { appType: t12 } = inject(Global);
  return (content: Partial<Content>): MessageFields => {
    const fields = {
      ...nothing,
      ...content,
      t4: '',
      t16: '',
      t17: '',
      t19: '',
      t5: me,
      t6: isGroup() ? data().t2 : data().syskey,
      t9: me,
      n1: '0',
      t12,
      isGroup: isGroup() ? 1 : 0,
      n20: key(),
      groupName: data().t2,
      userSyskey: me,
      t20: 0,
    };
    return fields;
  };
}
