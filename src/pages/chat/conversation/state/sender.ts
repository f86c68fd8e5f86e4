import { inject, Service, signal } from '@angular/core';
import { Subject } from 'rxjs';
import { LiveEvents } from '@/platform/network/live-events';
import { Events } from '@/providers/events';
import { Global } from '@/providers/global';
import { Overlays } from '@/providers/screens/overlays';
import { ChatServer } from '@/providers/servers/chat-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { Language } from '@/providers/texts/language';
import { serviceReply } from '@/records/account/session';
import { type ChatMessage, chatMessages } from '@/records/chat/chat';
import type { Content, HeldMessage } from '@/pages/chat/conversation/rules/held-message';
import { Channel } from './channel';
import { Conversation } from './conversation';

/** The stored files that go with a message. */
export type Attached = Partial<Omit<Content, 't2'>>;

const nothing: Content = { t2: '', t3: '', t13: '', t14: '', t21: -1 };

/** What the user is writing, and its way to the server and to the other members' phones. */
@Service({ autoProvided: false })
export class Sender {
  private readonly channel = inject(Channel);
  private readonly chat = inject(ChatServer);
  private readonly conversation = inject(Conversation);
  private readonly events = inject(Events);
  private readonly global = inject(Global);
  private readonly language = inject(Language);
  private readonly live = inject(LiveEvents);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  private sends = 0;

  /** The text in the message box, in the font mode's encoding. It stays there until the server has stored it. */
  readonly postMsg = signal('');
  /** Tells whenever a message leaves. */
  readonly sending = new Subject<void>();

  /** Sends what is typed, with files that are uploaded already. */
  async sendMsg(attached: Attached = {}): Promise<void> {
    const typed = this.postMsg();
    const content = { ...nothing, ...attached, t2: this.language.changeUniText(this.language.font(), typed) };
    if (!(typed.trim() || content.t3 || content.t13 || content.t14))
      return this.overlays.toast('Please enter message!');
    if (this.conversation.isSending(content)) return;
    const turn = ++this.sends;
    if (!(await this.send(content)) || turn !== this.sends) return;
    this.postMsg.update((text) => (text.startsWith(typed) ? text.slice(typed.length).trimStart() : text));
  }

  /** Sends the name of an uploaded document, which is a message of its own. */
  async sendDocument(t2: string): Promise<void> {
    await this.send({ ...nothing, t2 });
  }

  /** Sends a message that shows only once the server has stored it, such as a check-in. */
  async sendWhole(body: object): Promise<void> {
    this.sending.next();
    await this.deliver(body);
  }

  /** Sends what is typed by the live channel, which gives no answer. */
  sendSocketMsg(attached: Attached = {}): void {
    const body = this.body({ ...nothing, ...attached, t2: this.postMsg() });
    const t9 = this.channel.isGroup() ? body.t9 : this.channel.data().syskey;
    this.live.emit('save-message', { ...body, t9, sessionID: this.session.user()?.sessionID });
    this.postMsg.set('');
  }

  private send(content: Content): Promise<boolean> {
    const pending = this.conversation.addPending(content);
    this.sending.next();
    return this.deliver(this.body(content), pending);
  }

  /** True when the server has stored the message; otherwise the user has been told. */
  private async deliver(body: object, pending?: HeldMessage): Promise<boolean> {
    const [reply] = await Promise.allSettled([
      this.chat.post('serviceChat/sendMessage1', body, { reply: chatMessages }),
    ]);
    const stored = reply.status === 'fulfilled' ? reply.value.data.at(0) : undefined;
    if (stored?.syskey) {
      if (pending) this.conversation.confirm(stored, pending);
      else void this.conversation.loadNewest();
    } else if (!pending || this.conversation.markFailed(pending)) {
      await (reply.status === 'rejected'
        ? this.overlays.networkFailure(reply.reason, 452)
        : this.overlays.toast('Message not send!'));
      return false;
    }
    this.events.publish('change-message');
    void this.getSendMsgNoti(stored ?? pending!);
    return true;
  }

  private body(content: Content) {
    const { me, isGroup, key, data } = this.channel;
    return {
      ...content,
      t4: '',
      t5: me,
      t6: isGroup() ? data().t2 : data().syskey,
      t9: me,
      n1: '0',
      t12: this.global.appType,
      isGroup: isGroup() ? 1 : 0,
      n20: key(),
      groupName: data().t2,
      userSyskey: me,
      t16: '',
      t17: '',
      t19: '',
      t20: 0,
    };
  }

  /** Has the tenant server push a message to the members. Nobody waits for that. */
  private async getSendMsgNoti({ t2, t3 }: ChatMessage): Promise<void> {
    const user = this.session.user();
    if (!user) return;
    const { person, syskey, t2: name, channelkey } = this.channel.data();
    const push = {
      n1: 0,
      t6: person?.map((member) => `${member.syskey},`).join('') || syskey,
      t7: person?.map((member) => `${member.t2},`).join('') || name,
      title: user.userName,
      ...((t2 || t3) && { body: t2 || 'Photo Message' }),
      domain: this.session.tenant().domain.toUpperCase(),
      notitype: '2',
      t3: this.channel.me,
      t1: channelkey,
      t4: name,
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
