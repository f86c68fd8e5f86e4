import { inject, Service } from '@angular/core';
import { ChatDetails } from '@/providers/chat/chat-details';
import { Global } from '@/providers/global';
import { Overlays } from '@/providers/screens/overlays';
import { ChatServer } from '@/providers/servers/chat-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { serviceReply } from '@/records/account/session';
import { type ChatContact, chatContact, type CompanyContact } from '@/records/chat/chat';

const account = { reply: chatContact, isDone: ({ syskey }: ChatContact) => syskey > 0 };

/** Opens an account on the chat server for an employee other than the user. */
@Service()
export class ContactRegistration {
  private readonly chat = inject(ChatServer);
  private readonly chatDetails = inject(ChatDetails);
  private readonly global = inject(Global);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly tenant = inject(Session).tenant;

  async addperson(contact: CompanyContact): Promise<void> {
    if (!(await this.chatDetails.areWhole(contact.t2, contact.t3))) return;
    if (await this.overlays.during(this.register(contact))) await this.overlays.toast('Success', 4000);
  }

  /** Opens the account, tells the tenant server its key, and writes its profile. */
  private async register({ t2, t3: t1, t19: t18 }: CompanyContact): Promise<boolean> {
    const { appID, version } = this.global;
    const { domain } = this.tenant();
    const profile = { t1, t2, t3: domain, t4: version, t9: appID, t16: '', t18, t20: '1' };

    const opened = await this.chat.perform(
      'service001/registerUser',
      { ...profile, t3: domain.toUpperCase() },
      { ...account, refusal: 'Registration failed in Message Database!', callSite: 5 },
    );
    if (!opened) return false;

    const { syskey } = opened;
    const linking = { reply: serviceReply, refusal: 'Fail!', callSite: 6 };
    if (!(await this.server.perform('serviceReg/addSKfromChatToUser', { t1: opened.t1, t2: appID, syskey }, linking)))
      return false;

    const writing = { ...account, refusal: 'Fail!', callSite: 8 };
    return !!(await this.chat.perform(
      'serviceChat/updateProfileforupdate',
      { ...profile, syskey, t10: '', t11: '' },
      writing,
    ));
  }
}
