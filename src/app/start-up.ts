import { inject, Service } from '@angular/core';
import { Navigation } from '@/providers/navigation';
import { Session } from '@/providers/session';

/** What happens when the app starts: the first screen comes from what is stored and waits for no server. */
@Service()
export class StartUp {
  private readonly navigation = inject(Navigation);
  private readonly session = inject(Session);

  async run(): Promise<void> {
    await this.session.restore();
    await this.navigation.setRoot(this.session.user() ? 'HomePage' : 'RegisterPage');
  }
}
