import { inject, Service } from '@angular/core';
import { ChatServer } from '@/providers/servers/chat-server';
import { Global } from '@/providers/global';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { serviceReply, type UserData } from '@/records/account/session';
import { anything, number, record, text } from '@/records/reader';

/** The numbers of the two requests in the network-failure toast; without the first, nothing is said of its failure. */
interface CallSites {
  account?: number;
  link: number;
}

/** The account that the chat server has opened; its key is 0 when it has not. */
const chatAccount = record({ syskey: number, t1: text });

/** The signed-in user's account on the chat server, whose key the tenant server remembers. */
@Service()
export class ChatUserRegistration {
  private readonly chat = inject(ChatServer);
  private readonly global = inject(Global);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** Opens the account. True when there is one afterwards; otherwise the user has been told why not. */
  async register(photo: string, callSites: CallSites): Promise<boolean> {
    const user = this.session.user();
    if (user?.n7) return true;
    if (!user?.userName || !user.t1 || !this.session.tenant().domain) return false;

    const { position, department } = user.phonedata ?? user;
    const fields = { ...this.fields(user, photo), t10: position, t11: department };
    const asking = { reply: chatAccount, callSite: callSites.account };
    const account = await this.chat.read('service001/registerUser', fields, asking);
    if (!account) return false;
    if (account.syskey <= 0) {
      await this.overlays.toast('Registration failed in Message Database!', 5000);
      return false;
    }

    const key = { t1: account.t1, t2: this.global.appID, syskey: account.syskey };
    const link = await this.server.read('serviceReg/addSKfromChatToUser', key, {
      reply: serviceReply,
      callSite: callSites.link,
    });
    if (link?.state) await this.session.update({ n7: account.syskey });
    else if (link) await this.overlays.toast(link.msgDesc || 'Fail!', 5000);
    return !!link?.state;
  }

  /** Copies the user's name and photo to their account, if they have one. */
  async updateUserToMessageDb(): Promise<void> {
    const user = this.session.user();
    if (!user?.n7) return;
    const fields = { ...this.fields(user, user.t2), syskey: user.n7 };
    await this.chat.read('serviceChat/updateProfileforupdate', fields, { reply: anything, callSite: 217 });
  }

  private fields({ t1, userName }: UserData, photo: string): object {
    const { appID, version1 } = this.global;
    const domain = this.session.tenant().domain.toUpperCase();
    return { t1, t2: userName, t3: domain, t4: version1, t9: appID, t16: '', t18: photo, t20: 1 };
  }
}
