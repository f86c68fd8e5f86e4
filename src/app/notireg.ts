import { inject, Service } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { PushNotifications } from '@/platform/network/push';
import { Queue } from '@/platform/queue';
import { Global } from '@/providers/global';
import { log } from '@/providers/log';
import { Shelf } from '@/providers/outbox/shelf';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { anything } from '@/records/reader';

/** Settles which pushes reach this phone: those of its topics, and those to the signed-in user. */
@Service()
export class NotiregProvider {
  private readonly push = inject(PushNotifications);
  private readonly queue = new Queue();
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly settings = inject(Global);
  private readonly shelf = inject(Shelf);
  private readonly store = inject(KeyValueStore);

  /** Hears the chosen tenant's topic, and no longer that of an earlier one. */
  followTenant(): Promise<void> {
    return this.queue.add(async () => {
      const { everybodyTopic, makerTenant, makerTopic } = this.settings;
      const tenant = this.session.tenant().domain.toLowerCase();
      const topics = [everybodyTopic, tenant, ...(tenant === makerTenant ? [makerTopic] : [])];
      const former = (await this.store.get('pushTopics')) ?? [];
      await this.store.set('pushTopics', topics);
      await Promise.all([
        ...former.filter((topic) => !topics.includes(topic)).map((topic) => this.push.unsubscribe(topic)),
        ...topics.map((topic) => this.push.subscribe(topic)),
      ]);
    });
  }

  /** Tells the tenant server where pushes to the signed-in user go. Without one, none of theirs reach this phone any more. */
  async savenotiID(): Promise<void> {
    const token = await this.push.token(this.shelf.owner());
    const user = this.session.user();
    if (!token || !user) return;
    await this.server
      .post('serviceRegistrationAPI/saveDeviceRegistrationId', { n1: user.empSK, t2: token }, { reply: anything })
      .catch((failure) => log.info('The push token is offered again at the next start', failure));
  }
}
