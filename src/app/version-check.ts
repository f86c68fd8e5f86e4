import { inject, Service } from '@angular/core';
import { AppLife } from '@/platform/app-life';
import { Global } from '@/providers/global';
import { Overlays } from '@/providers/screens/overlays';
import { StorePage } from '@/providers/store-page';
import { TenantServer } from '@/providers/servers/tenant-server';
import { serviceReply } from '@/records/account/session';
import { record, text } from '@/records/reader';

const versionReply = record({
  ...serviceReply.fields,
  /** "1" offers an update, "99" demands one. */
  keyResult: text,
  /** The title of the message. */
  msgCode: text,
});
type VersionReply = ReturnType<typeof versionReply>;

/** Asks the tenant server whether this version of the app may go on, and shows what it answers. */
@Service()
export class VersionCheck {
  private readonly appLife = inject(AppLife);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly settings = inject(Global);
  private readonly storePage = inject(StorePage);

  private running = false;

  /** Changes nothing while an earlier check waits for its answer or for the user. */
  async run(): Promise<void> {
    if (this.running) return;
    this.running = true;
    try {
      const { appID: t4, version1: t18, appType: t17 } = this.settings;
      const reply = await this.server.send(
        'serviceLogin/updateVersion1',
        { t4, t18, t17 },
        { reply: versionReply, mayResend: true },
      );
      if (reply.state) await this.show(reply);
    } catch (failure) {
      await this.overlays.networkFailure(failure, 390);
    } finally {
      this.running = false;
    }
  }

  private async show({ keyResult, msgCode: title, msgDesc: message }: VersionReply): Promise<void> {
    if (keyResult !== '1' && keyResult !== '99') return;
    const buttons = keyResult === '1' ? (['CANCEL', 'UPDATE'] as const) : (['UPDATE'] as const);
    const answer = await this.overlays.alert({ title, message }, buttons, () => void this.appLife.exit());
    if (answer === 'UPDATE') this.storePage.open();
  }
}
