import { inject, Service } from '@angular/core';
import { OwnMessages } from '@/providers/chat/own-messages';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { LocalDatabase } from '@/providers/storage/local-database';
import { chatMessage } from '@/records/chat/chat';
import { list, number, optional, record, text } from '@/records/reader';
import { dayLabel, held, type HeldMessage } from '@/pages/chat/conversation/rules/held-message';
import { Channel } from './channel';
import { MediaAddresses } from './media-addresses';
import { messageFields } from './message-fields';

/** How many of the latest messages are kept. */
const kept = 200;

/** One row of the copy: the messages of a day with the addresses of their files, and when their server told them. */
const messageDateGroup = record({
  t7: text,
  asOf: text,
  data: list(
    record({
      ...chatMessage.fields,
      after: number,
      msgphoto: optional(text),
      msgvoice: optional(text),
      msgvideo: optional(text),
    }),
  ),
});

/** The latest messages of a conversation, kept on the phone. */
@Service({ autoProvided: false })
export class OfflineCopy {
  private readonly addresses = inject(MediaAddresses);
  private readonly channel = inject(Channel);
  private readonly database = inject(LocalDatabase);
  private readonly fields = messageFields();
  private readonly overlays = inject(Overlays);
  private readonly own = inject(OwnMessages);
  private readonly isUserThere = inject(Session).asker();

  /** The keys whose rows have been read: what they held is in the conversation now. */
  private readonly taken = new Set<string>();
  /** Whether the user knows that the phone takes no copy. */
  private isTold = false;

  async read(): Promise<{ messages: HeldMessage[]; asOf?: Date }> {
    const keys = this.channel.keys().filter((key) => !this.taken.has(key));
    for (const key of keys) this.taken.add(key);
    try {
      const rows = await Promise.all(keys.map((channelkey) => this.database.rows('MessageDetail', { channelkey })));
      const days = rows.flat().map(({ allMessage }) => messageDateGroup(JSON.parse(allMessage ?? '{}')));
      const messages = days.flatMap(({ data }) => data);
      const asOf = days.at(-1)?.asOf;
      this.addresses.restore(messages);
      // Older versions have kept here what could not be sent.
      for (const { t2, t3, t13, t14, t21, t7, t8, after } of messages.filter(({ syskey }) => !syskey)) {
        await this.own.add({ fields: this.fields({ t2, t3, t13, t14, t21 }), t7, t8, after: after || undefined });
      }
      return { messages: messages.filter(({ syskey }) => syskey).map(held), asOf: asOf ? new Date(asOf) : undefined };
    } catch (failure) {
      void this.overlays.networkFailure(failure, 436);
      return { messages: [] };
    }
  }

  async write(messages: HeldMessage[], asOf?: Date): Promise<void> {
    const [channelkey, former] = this.channel.keys();
    if (!channelkey || !this.isUserThere()) return;
    const days = new Map<string, object[]>();
    for (const message of messages.slice(-kept)) {
      days.set(message.t7, [...(days.get(message.t7) ?? []), { ...message, ...this.addresses.lasting(message) }]);
    }
    const rows = [...days].map(([day, data]) => ({
      channelkey,
      allMessage: JSON.stringify({ t7: dayLabel(day), asOf, data }),
    }));
    try {
      await this.database.replaceAll('MessageDetail', rows, { channelkey });
      if (former) await this.database.remove('MessageDetail', { channelkey: former });
    } catch (failure) {
      // Said after each message, it would pass for the message's own failure.
      if (!this.isTold) await this.overlays.networkFailure(failure, 438);
      this.isTold = true;
    }
  }
}
