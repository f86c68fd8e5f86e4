import { inject, Service } from '@angular/core';
import { Language } from '@/providers/language';
import { Navigation } from '@/providers/navigation';
import { Session } from '@/providers/session';
import { ThemeSettingProvider } from '@/providers/theme';

/** What happens when the app starts: the first screen comes from what is stored and waits for no server. */
@Service()
export class StartUp {
  private readonly language = inject(Language);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(Session);
  private readonly theme = inject(ThemeSettingProvider);

  async run(): Promise<void> {
    await Promise.all([this.language.restore(), this.session.restore(), this.theme.restore()]);
    await this.navigation.setRoot(this.session.user() ? 'HomePage' : 'RegisterPage');
  }
}
