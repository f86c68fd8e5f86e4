import { DestroyRef, inject, Service } from '@angular/core';
import { Dialer } from '@/platform/dialer';
import { Events } from '@/providers/events';
import { Global } from '@/providers/global';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { type ChatMessage, chatMember } from '@/records/chat';
import { record } from '@/records/reader';
import { Channel } from '@/pages/chat/conversation/state/channel';

/** The card of a message's sender, from which they can be added to the user's contacts. */
@Service({ autoProvided: false })
export class MemberCards {
  private readonly appID = inject(Global).appID;
  private readonly channel = inject(Channel);
  private readonly dialer = inject(Dialer);
  private readonly events = inject(Events);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly owner = inject(DestroyRef);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  async onchatUserProfile(press: Event, { t5 }: ChatMessage): Promise<void> {
    const members = (await this.channel.complete())?.person;
    if (!members) return;
    const t1 = members.find(({ syskey }) => syskey === t5)?.t1;
    if (!t1) return this.overlays.toast('Not found!');
    const data = await this.server.read('serviceLogin/readByEmail', { t1 }, { reply: record({}), callSite: 450 });
    if (!data || this.owner.destroyed) return;
    if ((await this.navigation.menuByName('ChatProfilePopoverPage', press, { data })) === 'add')
      await this.goaddtoChat(t1);
  }

  /** Dials a number once the user has confirmed it. No control offers this at present. */
  async call(number: string): Promise<void> {
    if (!number || number.includes('@')) return;
    if ((await this.overlays.alert({ title: number }, ['Cancel', 'Call'])) === 'Call') this.dialer.dial(number);
  }

  private async goaddtoChat(t2: string): Promise<void> {
    const user = this.session.user();
    if (!user?.n7 || !user.userId || !user.userName) {
      await this.overlays.alert({ title: 'Please,try again.' }, ['OK']);
      return;
    }
    const fields = { userid: user.userId, username: user.userName, n1: user.n7, t2, n3: this.appID };
    const added = this.server.ask('serviceChat/addContactByUser1', fields, {
      reply: chatMember,
      isDone: ({ syskey }) => syskey > 0,
      refusal: 'Not found!',
      callSite: 451,
    });
    if (await this.overlays.during(added)) this.events.publish('addedContact');
  }
}
