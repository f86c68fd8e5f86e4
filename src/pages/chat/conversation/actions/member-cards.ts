import { inject, Service } from '@angular/core';
import { inFront, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import type { ChatMessage } from '@/records/chat/chat';
import { record, text } from '@/records/reader';
import { Channel } from '@/pages/chat/conversation/state/channel';
import { Calls } from '@/providers/calls';
import { ContactAdding } from '@/pages/chat/shared/contact-adding';

/** A user as the tenant server knows them, with the file name of their photo. */
const tenantUser = record({ userName: text, t2: text });

/** The card of a message's sender, from which they can be added to the user's contacts. */
@Service({ autoProvided: false })
export class MemberCards {
  private readonly adding = inject(ContactAdding);
  private readonly calls = inject(Calls);
  private readonly channel = inject(Channel);
  private readonly isInFront = inFront();
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);

  async onchatUserProfile(press: Event, { t5 }: ChatMessage): Promise<void> {
    const members = (await this.channel.complete())?.person;
    if (!members) return;
    const member = members.find(({ syskey }) => syskey === t5);
    if (!member?.t1) return this.overlays.toast('Not found!');
    const { t1 } = member;
    const user = await this.server.read('serviceLogin/readByEmail', { t1 }, { reply: tenantUser, callSite: 450 });
    if (!user || !this.isInFront()) return;
    const data = { t1, t2: user.userName || member.t2, t18: user.t2 || member.t18 };
    if ((await this.navigation.menu('ChatProfilePopoverPage', press, { data })) === 'add')
      await this.adding.addSender(t1);
  }

  /** No control offers this at present. */
  call(number: string): Promise<void> {
    return this.calls.call(number);
  }
}
