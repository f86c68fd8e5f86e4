import { inject, Service } from '@angular/core';
import { Counts } from '@/app/counts';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { type DeliveredPush, PushNotifications } from '@/platform/network/push';
import { Queue } from '@/platform/queue';
import { Events } from '@/providers/events';
import { Global } from '@/providers/global';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { type PushPayload, pushPayload } from '@/records/notification';
import { number } from '@/records/reader';
import type { UserData } from '@/records/session';

/** What a push is about, by its `notitype`. */
const chat = 2;
const approval = 3;
const attendance = 4;

/** Reacts to the pushes that reach the app: they change the counts, and a tap opens what the push is about. */
@Service()
export class PushMessages {
  private readonly appID = inject(Global).appID;
  private readonly counts = inject(Counts);
  private readonly events = inject(Events);
  private readonly navigation = inject(Navigation);
  private readonly push = inject(PushNotifications);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);
  private readonly taps = new Queue();

  /** Called once in a run, when the first screen is there: the tap that started the app comes at once. */
  listen(): void {
    this.push.listen((push) => {
      const addressee = this.session.id();
      if (push.wasTapped) void this.taps.add(() => this.answerTap(push, addressee));
      else if (addressee) this.count(pushPayload(push), false);
    });
  }

  private count({ notitype }: PushPayload, wasTapped: boolean): void {
    if (notitype === attendance) {
      // A tap opens the home screen anew.
      if (!wasTapped) this.events.publish('noti-resume');
      void this.counts.addAttendance();
    } else if (notitype !== chat && !wasTapped) {
      this.counts.hideAttendance();
    }
    void this.counts.read();
  }

  /** Android hands over the tap that started the app once more when the app is opened from the list of recent ones. */
  private async answerTap(push: DeliveredPush, addressee: string | undefined): Promise<void> {
    if (push.id && push.id === (await this.store.get('tappedPush'))) return;
    await this.store.set('tappedPush', push.id ?? '');
    const user = this.session.user();
    if (!user || addressee !== this.session.id()) return;
    const payload = pushPayload(push);
    this.count(payload, true);
    this.navigation.uncover();
    await this.open(payload, user);
  }

  private async open(push: PushPayload, user: UserData): Promise<void> {
    if (push.notitype === chat) {
      await this.navigation.pushByName('ChatPage', { data: conversation(push, user, this.appID) });
    } else if (push.notitype === approval) {
      await this.navigation.pushByName('PendingmainPage');
    } else if (push.notitype === attendance) {
      await this.store.set('checkinoutnoti', 'checkinoutnoti');
      await this.navigation.setRoot('HomePage');
    }
  }
}

/** The conversation that a chat push belongs to, as the chat server would list it. */
function conversation({ title, t1, t3, t4, t6, t7 }: PushPayload, user: UserData, appID: string) {
  const keys = listed(t6);
  const names = listed(t7);
  return {
    syskey: t3,
    t1: user.t1,
    t2: keys.length > 2 ? t4 : title,
    t3: user.domain,
    t9: appID,
    t18: user.t8,
    t20: '1',
    channelkey: t1,
    person: names.map((name, index) => ({ syskey: number(keys[index]), t2: name })),
  };
}

/** The entries of a text in which each is followed by a comma. */
function listed(text: string): string[] {
  return text.split(',').slice(0, -1);
}
