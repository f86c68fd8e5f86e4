import { computed, effect, inject, Service, signal } from '@angular/core';
import { Subject } from 'rxjs';
import { LiveEvents } from '@/platform/network/live-events';
import type { MessageFields } from '@/providers/chat/message-kind';
import { OwnMessages, type Unsent } from '@/providers/chat/own-messages';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { Language } from '@/providers/texts/language';
import { repairDoubledSigns } from '@/providers/texts/myanmar-text';
import { Channel } from './channel';
import { Conversation } from './conversation';
import { type Content, messageFields } from './message-fields';

/** The files that go with a message, by their names. */
export type Attached = Partial<Omit<Content, 't2'>>;

/** Within this time a second tap on Send belongs to the first, in milliseconds. */
const doubleTap = 500;

/** What the user is writing, and how it leaves for the conversation. */
@Service({ autoProvided: false })
export class Sender {
  private readonly channel = inject(Channel);
  private readonly conversation = inject(Conversation);
  private readonly fields = messageFields();
  private readonly language = inject(Language);
  private readonly live = inject(LiveEvents);
  private readonly overlays = inject(Overlays);
  private readonly own = inject(OwnMessages);
  private readonly session = inject(Session);

  /** Whom a push tells of what is sent here. */
  readonly receivers = computed(() => {
    const { person, syskey, t2 } = this.channel.data();
    return {
      t6: person?.map((member) => `${member.syskey},`).join('') || syskey,
      t7: person?.map((member) => `${member.t2},`).join('') || t2,
    };
  });

  private lastSent = 0;

  /** The text in the message box, in the font mode's encoding. */
  readonly postMsg = signal('');
  /** Tells whenever a message leaves. */
  readonly sending = new Subject<void>();

  constructor() {
    effect(() => {
      const [key, receivers] = [this.channel.key(), this.receivers()];
      if (this.channel.isGroup() && this.channel.isComplete())
        this.own.receivers.update((known) => new Map(known).set(key, receivers));
    });
  }

  /** Takes up what was typed when the conversation was left. */
  restoreDraft(): void {
    const drafts = this.own.drafts();
    this.postMsg.set(
      this.channel
        .keys()
        .map((key) => drafts.get(key))
        .find(Boolean) ?? '',
    );
  }

  keepDraft(): void {
    const kept = this.channel.keys().map((key) => [key, this.postMsg()] as const);
    this.own.drafts.update((drafts) => new Map([...drafts, ...kept]));
  }

  /** Sends what is typed, with a file if there is one. The box is empty from then on. */
  async sendMsg(attached: Attached = {}, files: readonly File[] = []): Promise<void> {
    // Repaired while it is written, a syllable would come apart: keyboards double a sign for a moment.
    const typed = repairDoubledSigns(this.postMsg());
    if (!typed.trim() && files.length === 0) {
      if (Date.now() > this.lastSent + doubleTap) await this.overlays.toast('Please enter message!');
      return;
    }
    this.lastSent = Date.now();
    this.postMsg.set('');
    await this.send(this.fields({ ...attached, t2: this.language.changeUniText(this.language.font(), typed) }), files);
  }

  /** Sends a document, which is a message of its own: its name is the text. */
  async sendDocument(file: File): Promise<void> {
    await this.send(this.fields({ t2: file.name }), [file]);
  }

  async sendAgain(message: Unsent): Promise<void> {
    if (this.conversation.putLast(message)) this.sending.next();
    await this.own.sendAgain(message);
  }

  private send(fields: MessageFields, files: readonly File[]): Promise<boolean> {
    this.sending.next();
    return this.own.send(fields, { after: this.conversation.latestKey(), receivers: this.receivers() }, files);
  }

  /** Sends what is typed by the live channel, which gives no answer. No control offers this at present. */
  sendSocketMsg(attached: Attached = {}): void {
    const fields = this.fields({ ...attached, t2: this.postMsg() });
    const t9 = this.channel.isGroup() ? this.channel.me : this.channel.data().syskey;
    this.live.emit('save-message', { ...fields, t9, sessionID: this.session.user()?.sessionID });
    this.postMsg.set('');
  }
}
