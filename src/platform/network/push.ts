import { DestroyRef, inject, Service } from '@angular/core';
import { registerPlugin } from '@capacitor/core';
import type { FirebaseMessagingPlugin, Notification } from '@capacitor-firebase/messaging';
import { isPhone, platformName } from '@/platform/phone';
import { permissionQuestions, Queue } from '@/platform/queue';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import type { PushPayload } from '@/records/home/notification';

/** The package itself would bring Firebase's browser library along. */
const messaging = registerPlugin<FirebaseMessagingPlugin>('FirebaseMessaging');

/** A push as it reached the app: the fields that its sender gave it, and whether the user opened the app by it. */
export type DeliveredPush = { wasTapped: boolean } & Partial<Record<keyof PushPayload | 'id' | 'body', string>>;

/** How long Android may take to give an address up, which it does not tell. */
const givingUp = 2000;

/** Push notifications. What the phone refuses here is quietly done without. */
@Service()
export class PushNotifications {
  private readonly addresses = new Queue();
  private readonly owner = inject(DestroyRef);
  private readonly store = inject(KeyValueStore);

  async askPermission(): Promise<boolean> {
    const ask = () => messaging.requestPermissions();
    const answer = isPhone && (await permissionQuestions.add(ask).catch(() => undefined));
    return answer ? answer.receive === 'granted' : false;
  }

  /**
   * The address of this install for pushes to one user, once it has one. It is never that of another user, whose pushes would
   * show here: without a network the phone could not give that up as they left.
   */
  token(user: string | undefined): Promise<string | undefined> {
    return this.addresses.add(async () => {
      if (!isPhone) return undefined;
      const former = await this.store.get('pushAddress');
      const isFormer = (token?: string) => !!token && token === former?.token && user !== former.user;
      let token = await currentToken();
      if (isFormer(token)) {
        await messaging.deleteToken().catch(() => undefined);
        await new Promise((resolve) => setTimeout(resolve, givingUp));
        token = await currentToken();
      }
      if (!token || isFormer(token)) return undefined;
      if (user) await this.store.set('pushAddress', { token, user });
      return token;
    });
  }

  async subscribe(topic: string): Promise<void> {
    if (isPhone) await messaging.subscribeToTopic({ topic }).catch(() => undefined);
  }

  async unsubscribe(topic: string): Promise<void> {
    if (isPhone) await messaging.unsubscribeFromTopic({ topic }).catch(() => undefined);
  }

  /** Takes away the notifications that the phone still shows, and ends all pushes to the address of this install. */
  async forget(): Promise<void> {
    if (!isPhone) return;
    await Promise.allSettled([
      messaging.removeAllDeliveredNotifications(),
      this.addresses.add(() => messaging.deleteToken()),
    ]);
  }

  /**
   * Hears every push from now on, called once in a run. The phone keeps earlier ones until then, also the one whose tap
   * started the app. In the sandbox a push is a "sandbox-push" event of the window, with the push as its detail.
   */
  listen(hear: (push: DeliveredPush) => void): void {
    if (isPhone) {
      // Android would show pushes in its list only. An iPhone knows no such channels.
      const channel = { id: 'pushes', name: 'Vantor', importance: 4, vibration: true } as const;
      if (platformName === 'android') void messaging.createChannel(channel).catch(() => undefined);
      void messaging.addListener('notificationReceived', ({ notification }) => {
        if (isNew(notification)) hear(delivered(notification, false));
      });
      void messaging.addListener('notificationActionPerformed', (event) => hear(delivered(event.notification, true)));
    } else if (SANDBOX) {
      const take = (event: Event) => hear((event as CustomEvent<DeliveredPush>).detail);
      window.addEventListener('sandbox-push', take);
      this.owner.onDestroy(() => window.removeEventListener('sandbox-push', take));
    }
  }
}

function currentToken(): Promise<string | undefined> {
  return messaging.getToken().then(
    ({ token }) => token,
    () => undefined,
  );
}

function delivered({ id, title, body, data }: Notification, wasTapped: boolean): DeliveredPush {
  return { title, body, ...(data as object), id, wasTapped };
}

/** The pushes that have been heard in this run, by the keys that Firebase gives them. */
const heard = new Set<unknown>();

/** An iPhone may report a push twice, the second time without its id. */
function isNew({ data }: Notification): boolean {
  const key = (data as Record<string, unknown> | undefined)?.['gcm.message_id'];
  if (key === undefined) return true;
  const isFirst = !heard.has(key);
  heard.add(key);
  return isFirst;
}
