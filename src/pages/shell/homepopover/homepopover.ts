import { Component, computed, inject } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { SettingsMenu } from '@/components/menus/settings-menu';
import { Outbox } from '@/providers/outbox/outbox';
import { texts } from '@/providers/texts/language';
import { closer, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session, SessionEnded } from '@/providers/session/session';
import { SignOut } from '@/providers/session/sign-out';
import { StorePage } from '@/providers/store-page';
import { anything } from '@/records/reader';

/** What the older sign-out says of a request that failed, by its HTTP status. */
const failures: Partial<Record<number, string>> = {
  [-1]: 'Invalid URL or Address unreachable!',
  0: "Can't connect. Please check connection!",
  403: 'Service forbidden!',
  404: 'No such method!',
  500: 'Internal Server Error!',
};

/** The settings menu of the signed-in user. Every entry but the version closes it. */
@Component({
  selector: 'page-homepopover',
  imports: [IonItem, IonLabel, SettingsMenu],
  templateUrl: './homepopover.html',
})
export class HomepopoverPage {
  private readonly close = closer();
  private readonly navigation = inject(Navigation);
  private readonly outbox = inject(Outbox);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly signOut = inject(SignOut);
  private readonly storePage = inject(StorePage);

  protected readonly domain = computed(() => this.session.tenant().domain);
  protected readonly mayDeregister = computed(() => this.session.user()?.msg === 1);
  protected readonly textData = texts({
    changePassword: ['Change Password', 'လျှိူ့ဝှက်နံပါတ်ပြောင်းရန်'],
    deregister: ['Deregister', 'အကောင့်ဖျက်ရန်'],
    deregisterQuestion: ['Deregister?', 'အကောင့်ဖျက်ရန်သေချာပါသလား?'],
    language: ['Language', 'ဘာသာစကား'],
    logout: ['Logout', 'ထွက်ခွါရန်'],
    logoutQuestion: ['Logout?', 'ထွက်ခွာရန်သေချာပါသလား?'],
    unsent: [
      'Not sent yet: {}. What waits stays on this phone until you log in here again.',
      'မပို့ရသေးသည့် အရေအတွက် - {}။ ဤဖုန်းတွင် ပြန်ဝင်မှသာ ပို့ပေးပါမည်။',
    ],
  });

  protected async goUnreg() {
    await this.close();
    if (await this.isMeant(this.textData().deregisterQuestion)) await this.signOut.deregister();
  }

  protected async goLogout() {
    await this.close();
    if (await this.isMeant(this.textData().logoutQuestion)) await this.signOut.logOut();
  }

  /** Whoever leaves learns what they have not sent yet. */
  private isMeant(title: string): Promise<boolean | undefined> {
    const count = this.outbox.count();
    const message = count > 0 ? this.textData().unsent.replace('{}', String(count)) : undefined;
    return this.overlays.confirm(title, message);
  }

  protected async open(
    screen: 'ChangePasswordPage' | 'FontPopOver' | 'LanguagePopOver' | 'LocationlistPage' | 'ThemePage',
  ) {
    await this.close();
    await this.navigation.push(screen);
  }

  // The menu has no entry for what follows.

  gotoFont() {
    return this.open('FontPopOver');
  }

  addlocation() {
    return this.open('LocationlistPage');
  }

  gotoplaystore() {
    return this.offerStore('A new version is available.');
  }

  gotoplaystore1() {
    return this.offerStore('The version is up-to-date.');
  }

  /** The older sign-out: the user stays signed in unless the server answers. */
  async logout() {
    try {
      const fields = { userid: this.session.user()?.userId };
      if (await this.server.post('serviceLogin/logout', fields, { reply: anything })) await this.signOut.leave();
      else await this.overlays.toast('Log out failed');
    } catch (failure) {
      if (failure instanceof SessionEnded) return;
      await this.overlays.toast(failures[(failure as { status: number }).status] ?? 'Unknown error!');
    }
  }

  private async offerStore(title: string) {
    if ((await this.overlays.alert({ title }, ['Close', 'Store'])) === 'Store') this.storePage.open();
  }
}
