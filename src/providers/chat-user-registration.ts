import { inject, Service } from '@angular/core';
import { ChatServer } from '@/providers/chat-server';
import { Global } from '@/providers/global';
import { Overlays } from '@/providers/overlays';
import { Session } from '@/providers/session';
import { TenantServer } from '@/providers/tenant-server';

/** The numbers of the two requests in the network-failure toast; without the first, nothing is said of its failure. */
interface CallSites {
  account?: number;
  link: number;
}

/** Opens the signed-in user's account on the chat server and has the tenant server remember its key. */
@Service()
export class ChatUserRegistration {
  private readonly chat = inject(ChatServer);
  private readonly global = inject(Global);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** True when the user has an account afterwards; otherwise they have been told why not. */
  async register(photo: string, callSites: CallSites): Promise<boolean> {
    const user = this.session.user();
    const { domain } = this.session.tenant();
    if (user?.n7) return true;
    if (!user?.userName || !user.t1 || !domain) return false;

    const { position, department } = user.phonedata ?? user;
    const account = await this.chat.read<{ syskey: number; t1: string }>(
      'service001/registerUser',
      {
        t1: user.t1,
        t2: user.userName,
        t3: domain.toUpperCase(),
        t4: this.global.version1,
        t9: this.global.appID,
        t16: '',
        t18: photo,
        t20: 1,
        t10: position,
        t11: department,
      },
      { callSite: callSites.account },
    );
    if (!account) return false;
    if (!(account.syskey > 0)) {
      await this.overlays.toast('Registration failed in Message Database!', 5000);
      return false;
    }

    const fields = { t1: account.t1, t2: this.global.appID, syskey: account.syskey };
    const linked = await this.server.ask('serviceReg/addSKfromChatToUser', fields, { callSite: callSites.link });
    if (linked) await this.session.update({ n7: account.syskey });
    return !!linked;
  }
}
