import { inject, Service } from '@angular/core';
import { Events } from '@/providers/events';
import { Global } from '@/providers/global';
import { ChatServer } from '@/providers/servers/chat-server';
import type { AskingRows } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { type ChatChannel, chatChannel, chatRows } from '@/records/chat/chat';
import { anything } from '@/records/reader';

const listReply = chatRows(chatChannel);

/** The user's conversations, in the order that the chat server lists them. */
@Service()
export class ConversationList {
  private readonly appID = inject(Global).appID;
  private readonly chat = inject(ChatServer);
  private readonly events = inject(Events);
  private readonly session = inject(Session);

  /** When the user has read each conversation: a list that was asked for before may not know. */
  private readonly seen = new Map<number, number>();

  /** The rows from `start` to `end`, which count from 1; the list's beginning is asked for as 0. Nothing on a failure. */
  async read(start: number, end: number, asking: AskingRows = {}): Promise<ChatChannel[] | undefined> {
    const user = this.session.user();
    if (!user) return undefined;
    const domain = this.session.tenant().domain.toUpperCase();
    const query = { syskey: user.n7, role: '', domain, appId: this.appID, sessionID: user.sessionID };
    const expecting = { ...asking, reply: listReply, query };
    const asked = performance.now();
    const reply = await this.chat.readRows('serviceChat/searchChatList1', { start, end }, expecting);
    return reply?.data.map((entry) => ((this.seen.get(entry.channelkey) ?? 0) > asked ? { ...entry, n5: 0 } : entry));
  }

  /** The groups among the first three hundred conversations. */
  async groups(): Promise<ChatChannel[] | undefined> {
    return (await this.read(0, 300))?.filter(({ group }) => group === 1);
  }

  /** The user has read a conversation: its messages leave the counts. */
  async destroyNotiCount(channelkey: number): Promise<void> {
    const fields = { channelkey, syskey: this.session.user()?.n7 ?? 0 };
    this.seen.set(channelkey, performance.now());
    const reply = await this.chat.get('serviceChat/destroyNotiCount', fields, { reply: anything });
    this.seen.set(channelkey, performance.now());
    if (reply !== undefined) this.events.publish('chatnoti', 'chatnoti');
  }
}
