import { computed, inject, Service } from '@angular/core';
import { Subject } from 'rxjs';
import { platformName } from '@/platform/phone';
import { Events } from '@/providers/events';
import { Global } from '@/providers/global';
import type { Item } from '@/providers/outbox/item';
import { Lanes } from '@/providers/outbox/lanes';
import { log } from '@/providers/log';
import { Outbox } from '@/providers/outbox/outbox';
import { OutboxFiles } from '@/providers/outbox/outbox-files';
import { Overlays } from '@/providers/screens/overlays';
import type { Answer } from '@/providers/servers/answers';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session, SessionEnded } from '@/providers/session/session';
import { recordDayOf, shownTimeOf } from '@/providers/texts/time-texts';
import { serviceReply } from '@/records/account/session';
import { type ChatMessage, chatMessage } from '@/records/chat/chat';
import { noticeKinds } from '@/records/home/notification';
import { latestMessages, type MessageFields, messageKind, NothingStored, type OwnMessage } from './message-kind';

/** A message that the chat server is not known to have. */
export interface Unsent extends Pick<Item<OwnMessage>, 'id' | 'body' | 'files' | 'refusal'> {
  /** It is on its way; otherwise it has failed, and waits for the user. */
  isSending: boolean;
}

/** The messages that the user writes, from the press of Send until the chat server has them, whatever screen is open. */
@Service()
export class OwnMessages {
  private readonly events = inject(Events);
  private readonly files = inject(OutboxFiles);
  private readonly global = inject(Global);
  private readonly latest = latestMessages();
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  private readonly box = inject(Outbox).open(
    messageKind({
      taken: (stored, message) => this.take(stored, message),
      arrived: (message, channelKey) => void this.getSendMsgNoti(message, channelKey),
      seen: (rows) => this.stored.next(rows),
    }),
  );

  readonly unsent = computed(() => {
    const inHand = this.box.inHand();
    return this.box.items().map((item): Unsent => ({ ...item, isSending: inHand.has(item.id) }));
  });
  /** Tells of messages that the chat server has just stored, or is seen to hold. */
  readonly stored = new Subject<readonly ChatMessage[]>();

  private readonly places = new Lanes();

  /** The messages without an answer for which all of their conversation was read, as far back as they could stand. */
  private readonly lookedBack = new Set<number>();

  /** Whom a push tells by now, by group: a message may leave long after it was written. */
  readonly receivers = this.session.own<ReadonlyMap<number, OwnMessage['receivers']>>(new Map());

  /** What was typed and not sent, by conversation. */
  readonly drafts = this.session.own<ReadonlyMap<string, string>>(new Map());

  /** Sends a message after its files, which it names. True when it is stored; otherwise the user has been told. */
  async send(
    fields: MessageFields,
    more: Pick<OwnMessage, 'after' | 'failure' | 'receivers'> = {},
    files: readonly File[] = [],
  ): Promise<boolean> {
    const now = new Date();
    const body = { fields, ...more, t7: recordDayOf(now), t8: shownTimeOf(now) };
    return this.deliver(await this.box.add({ lane: laneOf(fields), body, files }));
  }

  /** Lays a message on the phone that has failed already. */
  async add(body: OwnMessage): Promise<void> {
    this.box.letGo(await this.box.add({ lane: laneOf(body.fields), body }));
  }

  /** The user wants a failed message to be sent after all. */
  async sendAgain({ id, refusal }: Pick<Unsent, 'id' | 'refusal'>): Promise<boolean> {
    return this.deliver(id, refusal !== undefined);
  }

  /** The user gives up a message. Should the chat server have it all the same, it is deleted there. */
  async remove(id: number): Promise<void> {
    await this.box.remove(id);
    await this.box.deliver(id).catch(() => undefined);
  }

  /** Takes up what the chat server is seen to hold. What may stand before that is looked for, before it is called unsent. */
  async settle(rows: readonly ChatMessage[]): Promise<void> {
    if (this.box.items().length === 0) return;
    await this.box.settle(rows);
    const first = Math.min(...rows.map(({ syskey }) => syskey));
    const mayBeOlder = this.box.items().filter(({ sent }) => (sent?.after ?? Infinity) < first);
    await Promise.all(mayBeOlder.map(({ id }) => this.lookBack(id)));
  }

  /** Once is enough: what arrives later is among the newest messages. */
  private async lookBack(id: number): Promise<void> {
    if (this.lookedBack.has(id) || this.box.inHand().has(id)) return;
    const release = this.box.keepBack(id);
    this.lookedBack.add(id);
    try {
      await this.box.lookFor(id);
    } catch (failure) {
      this.lookedBack.delete(id);
      log.info('Nobody knows whether a message was sent', failure);
    } finally {
      release();
    }
  }

  file(name: string): Promise<File | undefined> {
    return this.files.read(name);
  }

  private async deliver(id: number, isRefused = false): Promise<boolean> {
    this.lookedBack.delete(id);
    try {
      const { refusal } = await this.bring(id, isRefused);
      if (refusal !== undefined) await this.overlays.toast(this.notSent(id, refusal), 5000);
      return refusal === undefined;
    } catch (failure) {
      await this.tellFailure(id, failure);
      return false;
    }
  }

  private async bring(id: number, isRefused: boolean): Promise<Answer> {
    const release = this.box.keepBack(id);
    try {
      await this.learnPlace(id);
      return await (isRefused ? this.box.insist(id) : this.box.deliverAndLook(id));
    } finally {
      release();
    }
  }

  /**
   * What is there already must not be taken for a message that is about to leave. Those of one conversation go on in the
   * order in which they were written, whichever has its answer first.
   */
  private async learnPlace(id: number): Promise<void> {
    const item = this.box.find(id);
    if (!item) return;
    await this.places.of(item).add(async () => {
      const body = this.box.items().find((item) => item.id === id)?.body;
      if (!body || body.after !== undefined) return;
      const rows = await this.latest(body.fields, 1);
      await this.box.change(id, { ...body, after: rows.at(-1)?.syskey ?? 0 });
    });
  }

  private async tellFailure(id: number, failure: unknown): Promise<void> {
    if (failure instanceof SessionEnded) return;
    void this.box.tellWaiting(id);
    const { body, files, sent } = this.box.items().find((item) => item.id === id) ?? {};
    const words = (sent && body?.failure?.unknown) ?? this.notSent(id);
    if (failure instanceof NothingStored) return this.overlays.toast(words);
    if (!files?.length) {
      await this.overlays.networkFailure(failure, body?.failure?.callSite ?? 452);
      // What it tells of is done all the same.
      return body?.failure && this.overlays.toast(words, 5000);
    }
    if (files.includes(body!.fields.t2)) {
      return this.overlays.networkFailure(failure, platformName === 'ios' ? 423 : 424);
    }
    await this.overlays.toast('Photo upload failed!');
    await this.overlays.networkFailure(failure, 422);
  }

  /** What a message tells of may be done all the same: a bare refusal would have its user do it again. */
  private notSent(id: number, refusal = ''): string {
    const done = this.box.find(id)?.body.failure?.words;
    return [done, refusal].filter(Boolean).join(' ') || 'Message not send!';
  }

  private take(stored: ChatMessage, message: OwnMessage): void {
    const { fields, t7, t8 } = message;
    const { syskey, channelKey, t18 } = stored;
    const known = { syskey, channelKey: channelKey || fields.n20, t7: stored.t7 || t7, t8: stored.t8 || t8, t18 };
    this.stored.next([chatMessage({ ...fields, ...known })]);
    this.events.publish('change-message');
  }

  /** Has the tenant server push a message to the members. Nobody waits for that. */
  private async getSendMsgNoti({ fields, receivers }: OwnMessage, channelKey: number): Promise<void> {
    const user = this.session.user();
    if (!user || !receivers) return;
    const { t2, t3, t5 } = fields;
    const push = {
      n1: 0,
      ...(this.receivers().get(channelKey) ?? receivers),
      title: user.userName,
      ...((t2 || t3) && { body: t2 || 'Photo Message' }),
      domain: this.session.tenant().domain.toUpperCase(),
      notitype: String(noticeKinds.chat),
      t3: t5,
      t1: channelKey,
      t4: fields.groupName,
      t5: this.global.packageName,
      sessionID: user.sessionID,
      empSK: user.empSK,
    };
    const reply = await this.server
      .send('serviceNotification/sendMsgNoti', push, { reply: serviceReply })
      .catch(() => undefined);
    if (reply?.state) this.events.publish('change-message');
  }
}

/** The messages of one conversation leave in their order, also the first ones, which have no key to go by. */
function laneOf({ n20, isGroup, t6 }: MessageFields): string {
  return isGroup || !t6 ? `group ${n20}` : `person ${t6}`;
}
