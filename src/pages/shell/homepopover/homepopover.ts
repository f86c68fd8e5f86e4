import { Component, computed, inject } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { SettingsMenu } from '@/components/menus/settings-menu';
import { InOutOutbox } from '@/providers/attendance/in-out-outbox';
import { texts } from '@/providers/texts/language';
import { closer, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { SignOut } from '@/providers/session/sign-out';

/** The settings menu of the signed-in user. Every entry but the version closes it. */
@Component({
  selector: 'page-homepopover',
  imports: [IonItem, IonLabel, SettingsMenu],
  templateUrl: './homepopover.html',
})
export class HomepopoverPage {
  private readonly close = closer();
  private readonly navigation = inject(Navigation);
  private readonly outbox = inject(InOutOutbox);
  private readonly overlays = inject(Overlays);
  private readonly session = inject(Session);
  private readonly signOut = inject(SignOut);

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
      'A time in or out has not been sent yet. It stays on this phone until you log in here again.',
      'မပို့ရသေးသော အလုပ်ဝင်/ဆင်းချိန် ရှိနေပါသည်။ ဤဖုန်းတွင် ပြန်ဝင်မှသာ ပို့ပေးပါမည်။',
    ],
  });

  protected async goUnreg() {
    await this.close();
    if (await this.overlays.confirm(this.textData().deregisterQuestion)) await this.signOut.deregister();
  }

  protected async goLogout() {
    await this.close();
    const { logoutQuestion: title, unsent } = this.textData();
    const message = this.outbox.waiting().length > 0 ? unsent : undefined;
    if ((await this.overlays.alert({ title, message }, ['No', 'Yes'])) === 'Yes') await this.signOut.logOut();
  }

  protected async open(screen: 'ChangePasswordPage' | 'LanguagePopOver' | 'ThemePage') {
    await this.close();
    await this.navigation.push(screen);
  }
}
