import { inject, Service } from '@angular/core';
import { Counts } from '@/app/counts';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { type DeliveredPush, PushNotifications } from '@/platform/network/push';
import { Queue } from '@/platform/queue';
import { Events } from '@/providers/events';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { type ChatChannel, pushedMembers } from '@/records/chat/chat';
import { type NoticeKind, noticeKinds, type PushPayload, pushPayload } from '@/records/home/notification';

/** How many of the latest taps are remembered. */
const remembered = 20;

type Opening = (push: PushPayload) => Promise<void>;

/** Reacts to the pushes that reach the app: they change the counts, and a tap opens what the push is about. */
@Service()
export class PushMessages {
  private readonly counts = inject(Counts);
  private readonly events = inject(Events);
  private readonly navigation = inject(Navigation);
  private readonly push = inject(PushNotifications);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);
  private readonly taps = new Queue();

  /** What a tap opens. */
  private readonly openings: Partial<Record<number, Opening>> = {
    [noticeKinds.chat]: (push) => this.openChat(push),
    [noticeKinds.approval]: () => {
      this.events.publish('approvalpush');
      return this.navigation.show('PendingmainPage');
    },
    [noticeKinds.attendance]: async () => {
      await this.store.set('checkinoutnoti', 'checkinoutnoti');
      await this.navigation.goHome();
    },
  } satisfies Record<NoticeKind, Opening>;

  /** Called once in a run, when the first screen is there: the tap that started the app comes at once. */
  listen(): void {
    this.push.listen((push) => {
      const addressee = this.session.id();
      if (push.wasTapped) void this.taps.add(() => this.answerTap(push, addressee));
      else if (addressee) this.count(pushPayload(push), false);
    });
  }

  private count({ notitype }: PushPayload, wasTapped: boolean): void {
    if (notitype === noticeKinds.attendance) {
      // A tap opens the home screen anew.
      if (!wasTapped) this.events.publish('noti-resume');
      void this.counts.addAttendance();
    } else if (notitype === noticeKinds.chat) {
      this.events.publish('change-message');
    } else if (!wasTapped) {
      this.counts.hideAttendance();
    }
    // An inbox that is open does not have the request yet.
    if (notitype === noticeKinds.approval) this.events.publish('getPendingData');
    this.counts.readInTurn();
  }

  private async answerTap(push: DeliveredPush, addressee: string | undefined): Promise<void> {
    if (push.id && (await this.wasAnswered(push.id))) return;
    if (!addressee || addressee !== this.session.id()) return;
    const payload = pushPayload(push);
    this.count(payload, true);
    await this.openings[payload.notitype]?.(payload);
  }

  /**
   * Android hands over the tap that started the app once more when the app is opened from the list of recent ones, whatever
   * was tapped since.
   */
  private async wasAnswered(id: string): Promise<boolean> {
    const answered = [(await this.store.get('tappedPush')) ?? []].flat();
    const others = answered.filter((other) => other !== id);
    await this.store.set('tappedPush', [id, ...others].slice(0, remembered));
    return others.length < answered.length;
  }

  private async openChat(push: PushPayload): Promise<void> {
    const data = conversation(push);
    // It was for whoever was signed in here before.
    if (data.person?.length && !data.person.some(({ syskey }) => syskey === this.session.user()?.n7)) return;
    if (!data.channelkey && !data.syskey) return this.navigation.show('SupertabsPage');
    await this.navigation.show('ChatPage', { data }, (open) => isSame(open.data ?? {}, data));
    // One that was open may show an older part.
    if (data.channelkey) this.events.publish('chatpush', data.channelkey);
  }
}

/** What a chat push tells of its conversation. The screen finds the rest in the user's list. */
function conversation({ title, t1, t3, t4, t6, t7 }: PushPayload): Partial<ChatChannel> {
  const person = pushedMembers({ t6, t7 });
  return { syskey: t3, t2: person.length > 2 ? t4 : title, channelkey: t1, person };
}

/** A conversation that was opened from a contact is known by that person alone. */
function isSame(open: Partial<ChatChannel>, pushed: Partial<ChatChannel>): boolean {
  if (open.channelkey) return open.channelkey === pushed.channelkey;
  return (pushed.person?.length ?? 0) <= 2 && open.syskey === pushed.syskey;
}
