import { inject, Service } from '@angular/core';
import { Browser } from '@/platform/browser';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { EventLoggerProvider } from '@/platform/usage-log';
import { ChatDetails } from '@/providers/chat/chat-details';
import { ChatUserRegistration } from '@/providers/chat/chat-user-registration';
import { Events } from '@/providers/events';
import { log } from '@/providers/log';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import type { UserData } from '@/records/account/session';
import type { MenuItem } from '@/records/home/menu';

/** A tile, of which only the target key must be known. */
type Tile = Pick<MenuItem, 't4'> & Partial<MenuItem>;

/** Warning letters and personal documents are offered only to users who have any. */
const documentSections = [
  { key: 1, name: 'Regulations' },
  { key: 2, name: 'Others' },
  { key: 3, name: 'Warning Letters', ifAny: true },
  { key: 4, name: 'Self', ifAny: true },
];

/** Opens what the home screen's tiles lead to. */
@Service()
export class HomeTiles {
  private readonly browser = inject(Browser);
  private readonly chatDetails = inject(ChatDetails);
  private readonly chatUser = inject(ChatUserRegistration);
  private readonly events = inject(Events);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);
  private readonly usage = inject(EventLoggerProvider);

  private taps = 0;

  /** Only the last tap opens a screen: what takes its time does not come over what the user has chosen since. */
  async open(tile: Tile): Promise<void> {
    const user = this.session.user()!;
    const name = tile.t4.toLowerCase();
    void this.usage.logButton(name, { userKey: user.empSK, username: user.userName, userPhone: user.t1 });
    const tap = ++this.taps;
    const isHere = this.navigation.asker();
    await this.follow(tile, user, () => tap === this.taps && isHere());
  }

  /** Opens what stands behind a target key. What has waited for a server asks whether it is still wanted. */
  private async follow({ t4, t5 = '', n7, syskey }: Tile, user: UserData, isWanted: () => boolean): Promise<void> {
    switch (t4) {
      case 'PayslipotpPage':
        void this.store.set('pageName', t4);
        return this.navigation.push(t4, { data: user.t1 });
      case 'MyteammainPage':
        return this.navigation.push('MyteamorgPage', { team: 'home' });
      case 'HomePaperlessPage':
        return this.navigation.push(t4, { myofficesys: syskey });
      case 'CheckinPage':
        this.events.publish('chatnoti', 'checkinclear');
        void this.store.set('pageName', 'AttendTrackingTabPage');
        return this.navigation.push('AttendTrackingTabPage');
      case 'HandbooklistPage':
        return this.navigation.push(t4, { menu: documentSections });
      case 'TabsPage':
        return (await this.hasChatAccount(user)) && isWanted() ? this.navigation.push('SupertabsPage') : undefined;
      case 'AdminPage':
        return this.navigation.push(t4, { adsyskey: syskey });
      case 'InfographicPage':
        return this.navigation.push(t4, { dashboardsyskey: syskey });
      case 'ELearningPage':
        return this.browser.open(n7 === 1 ? `${t5}${user.empSK}/${this.session.tenant().domain}/${user.n7}` : t5);
      default:
        log.info('Nothing behind the tile', t4);
    }
  }

  /** Users who have no account on the chat server yet get one first. */
  private async hasChatAccount({ userName, t1, t2, n7 }: UserData): Promise<boolean> {
    if (!(await this.chatDetails.areWhole(userName, t1))) return false;
    return !!n7 || this.overlays.during(this.chatUser.register(t2, { account: 400, link: 373 }));
  }
}
