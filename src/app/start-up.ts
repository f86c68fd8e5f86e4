import { inject, Service } from '@angular/core';
import { AppLife } from '@/platform/app-life';
import { Frame } from '@/platform/frame';
import { Letters } from '@/platform/letters';
import { onDemand } from '@/providers/on-demand';
import { Navigation } from '@/providers/screens/navigation';
import { ThemeSettingProvider } from '@/providers/screens/theme';
import { Session } from '@/providers/session/session';
import { Language } from '@/providers/texts/language';

/** What happens when the app starts. */
@Service()
export class StartUp {
  private readonly appLife = inject(AppLife);
  private readonly background = onDemand(() => import('@/app/background').then((m) => m.Background));
  private readonly frame = inject(Frame);
  private readonly language = inject(Language);
  private readonly letters = inject(Letters);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(Session);
  private readonly theme = inject(ThemeSettingProvider);

  /** Draws the first screen from what is stored. No server and no question of the phone comes before it. */
  async run(): Promise<void> {
    await Promise.all([this.language.restore(), this.letters.restore(), this.session.restore(), this.theme.restore()]);
    await this.navigation.setRoot(this.session.user() ? 'HomePage' : 'RegisterPage');
    void this.frame.reveal();
    if (/^#\/?dailylognew$/.test(location.hash)) await this.navigation.push('DailylognewPage');
    await this.appLife.idle();
    (await this.background()).begin();
  }
}
