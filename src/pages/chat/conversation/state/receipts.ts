import { inject, Service, signal } from '@angular/core';
import { Events } from '@/providers/events';
import { ChatServer } from '@/providers/servers/chat-server';
import { type ChatMessage, type SeenMember, seenMember } from '@/records/chat';
import { anything, list, record } from '@/records/reader';
import { Channel } from './channel';

/** Tells the server what the user has read, and learns who else has seen the latest message. */
@Service({ autoProvided: false })
export class Receipts {
  private readonly channel = inject(Channel);
  private readonly chat = inject(ChatServer);
  private readonly events = inject(Events);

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

  async destroyNotiCount(): Promise<void> {
    const fields = { channelkey: this.channel.key(), syskey: this.channel.me };
    const reply = await this.chat.get('serviceChat/destroyNotiCount', fields, { reply: anything });
    if (reply !== undefined) this.events.publish('chatnoti', 'chatnoti');
  }
}
