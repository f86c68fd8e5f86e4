import { inject, Service, signal } from '@angular/core';
import {
  copyOutline,
  createOutline,
  happyOutline,
  imageOutline,
  micOutline,
  trashOutline,
  videocamOutline,
} from 'ionicons/icons';
import { Clipboard } from '@/platform/clipboard';
import { Queue } from '@/platform/queue';
import { OwnMessages } from '@/providers/chat/own-messages';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { ChatServer } from '@/providers/servers/chat-server';
import { Session } from '@/providers/session/session';
import { Language, type TextPair, texts } from '@/providers/texts/language';
import { flag, number, optional, record } from '@/records/reader';
import type { HeldMessage } from '@/pages/chat/conversation/rules/held-message';
import { reacted, reactionOf } from '@/pages/chat/conversation/rules/reactions';
import { typedText } from '@/pages/chat/conversation/rules/words';
import { Channel } from '@/pages/chat/conversation/state/channel';
import { Conversation } from '@/pages/chat/conversation/state/conversation';
import { MediaAddresses } from '@/pages/chat/conversation/state/media-addresses';
import { Player } from '@/pages/chat/conversation/state/player';
import { MessageEdits } from './message-edits';

/** Something that can be done with a message. */
export interface MessageAction {
  text: TextPair;
  icon: string;
  act: () => unknown;
}

interface Offer {
  id: number;
  actions: MessageAction[];
  /** The button that keys and screen readers press: the focus goes from there to the actions, and comes back. */
  button?: HTMLElement;
}

const open: TextPair = ['Open', 'ဖွင့်ရန်'];

/** What a long press on a message offers. */
@Service({ autoProvided: false })
export class MessageActions {
  private readonly addresses = inject(MediaAddresses);
  private readonly channel = inject(Channel);
  private readonly chat = inject(ChatServer);
  private readonly clipboard = inject(Clipboard);
  private readonly conversation = inject(Conversation);
  private readonly edits = inject(MessageEdits);
  private readonly language = inject(Language);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly own = inject(OwnMessages);
  private readonly player = inject(Player);
  private readonly session = inject(Session);

  private readonly textData = texts({
    title: ['Delete Message ?', 'မက်ဆေ့ခ်ျကိုဖျက်မည်လား'],
    message: ['Once you delete your copy of the message, it cannot be undone.', 'သင်၏စာကိုသင်ဖျက်လိုက်သည်နှင့်၎င်းကိုပြန်ယူမရပါ။'],
    yes: ['DELETE', 'ဖျက်မည်။'],
    no: ['CANCEL', 'မဖျက်ပါ။'],
  });

  /** The message that was pressed and what can be done with it, while that is offered. */
  readonly offer = signal<Offer | undefined>(undefined);

  /** The reactions to each message leave one after the other. */
  private readonly reactions: Partial<Record<number, Queue>> = {};
  /** The reading that they wait for while something may be missing. */
  private readonly reading = this.session.single<void>();

  async getMsgSetings(message: HeldMessage, isOwn: boolean, press: Event, video?: HTMLVideoElement): Promise<void> {
    if (message.send === false) return this.overlays.toast('Please wait, message is still sending!');
    const isStored = message.send === true;
    const isText = !(message.t3 || message.t13 || message.t14);
    const actions: (MessageAction | false)[] = [
      this.firstAction(message, video),
      isOwn && isText && isStored && { text: ['Edit', 'ပြင်ဆင်'], icon: createOutline, act: () => this.edit(message) },
      isOwn && { text: ['Remove', 'ပယ်ဖျက်'], icon: trashOutline, act: () => this.delMsg(message) },
      isStored && { text: ['Emoji', 'အီမိုဂျီ'], icon: happyOutline, act: () => this.emoPress(message, press) },
    ];
    const button = press.type === 'click' ? (press.target as HTMLElement) : undefined;
    this.offer.set({ id: message.id, actions: actions.filter((action) => !!action), button });
  }

  withdraw(): void {
    const button = this.offer()?.button;
    this.offer.set(undefined);
    button?.focus();
  }

  async viewImage(message: HeldMessage): Promise<void> {
    const image = this.addresses.of(message).msgphoto;
    const former = this.addresses.shownFrom(message).msgphoto;
    if (image) await this.navigation.push('ViewPhotoMessagePage', { image, former, link: '', photo: message.t3 });
    else this.addresses.renew([message]);
  }

  likePerson(data: HeldMessage): Promise<void> {
    return this.navigation.push('MessageLikePersonPage', { data, channelKey: this.channel.key() });
  }

  private firstAction(message: HeldMessage, video?: HTMLVideoElement): MessageAction {
    if (message.t3) return { text: ['View', 'ကြည့်ရန်'], icon: imageOutline, act: () => this.viewImage(message) };
    if (message.t13) return { text: open, icon: micOutline, act: () => this.player.playAudio(message) };
    const play = () => (video ? video.play().catch(() => undefined) : this.addresses.renew([message]));
    if (message.t14) return { text: open, icon: videocamOutline, act: play };
    return { text: ['Copy', 'ကူးယူ'], icon: copyOutline, act: () => this.clipboard.write(this.asTyped(message)) };
  }

  private asTyped({ t2 }: HeldMessage): string {
    return this.language.changelanguageText(this.language.font(), typedText(t2));
  }

  private async edit(sys: HeldMessage): Promise<void> {
    const t2 = await this.navigation.ask('EditTextPage', { sys, editingmsg: this.asTyped(sys) });
    if (t2) this.conversation.change(sys.syskey, () => ({ t2 }));
    // It may be changed though no answer has come.
    else this.conversation.catchUp();
  }

  private async delMsg(message: HeldMessage): Promise<void> {
    const { yes, no, ...question } = this.textData();
    if ((await this.overlays.alert(question, [no, yes])) !== yes) return;
    if (message.unsent) {
      leaveMessage();
      return this.own.remove(message.unsent.id);
    }
    if (await this.edits.deleteMessage(message, this.channel.key())) {
      leaveMessage();
      this.conversation.remove(message);
    }
    // It may have been deleted on another phone: of that the live channel tells nothing.
    else this.conversation.catchUp();
  }

  private async emoPress(shown: HeldMessage, press: Event): Promise<void> {
    const status = (await this.navigation.menu('EmoBtnPage', press))?.key;
    if (!status) return;
    const turns = (this.reactions[shown.syskey] ??= new Queue());
    await turns.add(this.session.later(() => this.react(shown, status)));
  }

  /**
   * The same reaction once more takes it back. What the user wants goes by what showed as they pressed; what is sent, by
   * how the message stands once the reaction before has its answer.
   */
  private async react(shown: HeldMessage, status: number): Promise<void> {
    if (!this.conversation.isWhole) {
      await this.reading.run(() => this.conversation.loadNewest());
      const refusal = this.conversation.refusal();
      if (refusal) return this.overlays.refusal(refusal);
      if (this.conversation.failed()) return;
    }
    const { me, key } = this.channel;
    const { syskey } = shown;
    const now = this.conversation.messages().find((message) => message.syskey === syskey) ?? shown;
    const wanted = reactionOf(me, shown) === status ? 0 : status;
    if (reactionOf(me, now) === wanted) return;
    const reply = await this.chat.get(
      'serviceMessage/clickLikeMessage',
      { key: syskey, channelKey: key(), status, syskey: me },
      { reply: record({ state: flag, msgCode: optional(number) }), callSite: 457 },
    );
    const chosen = { emojistatus: status, usersyskey: me };
    if (reply?.state) this.conversation.change(syskey, (message) => reacted(message, chosen, reply.msgCode));
    else {
      this.conversation.catchUp();
      if (reply) await this.overlays.toast('Emoji fail!');
    }
  }
}

/** The focus would go with a message that is deleted: it moves to the one before. */
function leaveMessage(): void {
  const buttons = [...document.querySelectorAll<HTMLElement>('page-chat .bubble > .long-press-button')];
  const place = buttons.indexOf(document.activeElement as HTMLElement);
  if (place >= 0) buttons.at(place - 1)?.focus();
}
