import { inject, Service, signal } from '@angular/core';
import { ConversationList } from '@/providers/chat/conversation-list';
import { ChatServer } from '@/providers/servers/chat-server';
import { type ChatMessage, type SeenMember, seenMember } from '@/records/chat/chat';
import { list, record } from '@/records/reader';
import { Channel } from './channel';

/** Tells the server what the user has read, and learns who else has seen the latest message. */
@Service({ autoProvided: false })
export class Receipts {
  private readonly channel = inject(Channel);
  private readonly chat = inject(ChatServer);
  private readonly list = inject(ConversationList);

  private readonly members = signal<SeenMember[]>([]);
  private asked = 0;

  readonly seenByUser = this.members.asReadonly();

  /** The user has the latest message before them. */
  async readByPerson({ syskey }: ChatMessage): Promise<void> {
    const question = ++this.asked;
    const fields = { channelSK: this.channel.key(), msgSK: syskey, userSK: this.channel.me };
    const asking = { reply: record({ data: list(seenMember) }), callSite: 458, quietOffline: true };
    const reply = await this.chat.read('serviceChat/seenMessage', fields, asking);
    if (question === this.asked && reply?.data.length) this.members.set(reply.data);
  }

  destroyNotiCount(): Promise<void> {
    return this.list.destroyNotiCount(this.channel.key());
  }
}
