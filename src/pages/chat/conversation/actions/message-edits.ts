import { inject, Service } from '@angular/core';
import { Events } from '@/providers/events';
import { Overlays } from '@/providers/screens/overlays';
import { ChatServer } from '@/providers/servers/chat-server';
import { Session } from '@/providers/session/session';
import { serviceReply } from '@/records/account/session';
import type { ChatMessage } from '@/records/chat/chat';

/** Changes and deletes the user's stored messages. Each answers whether it is done; otherwise the user has been told. */
@Service()
export class MessageEdits {
  private readonly chat = inject(ChatServer);
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  private readonly session = inject(Session);

  saveEditMsg({ syskey }: ChatMessage, t2: string): Promise<boolean> {
    const { n7, sessionID } = this.session.user()!;
    const query = { msgSyskey: syskey, msgTxt: t2, sessionID, sysKey: n7 };
    const refusal = 'Message edited failed! Please try again.';
    const asking = { reply: serviceReply, query, callSite: 456, refusal };
    return this.change(this.chat.perform('serviceChat/editMessage', { syskey, t2 }, asking));
  }

  deleteMessage({ syskey }: ChatMessage, channelKey: number): Promise<boolean> {
    const fields = { t1: this.session.user()!.n7, syskey, channelKey };
    const asking = { reply: serviceReply, callSite: 449, refusal: 'Delete fail!' };
    return this.change(this.chat.perform('serviceChat/messageDelete', fields, asking));
  }

  private async change(reply: Promise<unknown>): Promise<boolean> {
    const isDone = !!(await this.overlays.during(reply));
    if (isDone) this.events.publish('change-message');
    return isDone;
  }
}
