import { inject, Service, signal } from '@angular/core';
import { AppLife } from '@/platform/app-life';
import { Device } from '@/platform/device';
import { Downloads } from '@/platform/files/downloads';
import { clearLeftovers } from '@/platform/files/files';
import { LiveEvents } from '@/platform/network/live-events';
import { PushNotifications } from '@/platform/network/push';
import { StagedFiles } from '@/platform/files/staged-files';
import { BackgroundPosition } from '@/platform/position/background-position';
import { texts } from '@/providers/texts/language';
import { LocalDatabase } from '@/providers/storage/local-database';
import { log, logFailures } from '@/providers/log';
import { Outbox } from '@/providers/outbox/outbox';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { SessionCheck } from '@/providers/session/session-check';
import { TenantServer } from '@/providers/servers/tenant-server';
import { serviceReply } from '@/records/account/session';
import { anything } from '@/records/reader';

/** How long somebody who leaves waits for the server to hear of it. */
const goodbye = 10_000;

/** Every road out of a session. All end in one clean-up, after which the sign-in screen is the only one. */
@Service()
export class SignOut {
  private readonly appLife = inject(AppLife);
  private readonly check = inject(SessionCheck);
  private readonly database = inject(LocalDatabase);
  private readonly device = inject(Device);
  private readonly downloads = inject(Downloads);
  private readonly live = inject(LiveEvents);
  private readonly navigation = inject(Navigation);
  private readonly outbox = inject(Outbox);
  private readonly overlays = inject(Overlays);
  private readonly position = inject(BackgroundPosition);
  private readonly push = inject(PushNotifications);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly staged = inject(StagedFiles);

  private readonly textData = texts({
    expired: ['Please log in again.', 'Log In ဝင်ရန် လိုအပ်ပါသည်။'],
    waiting: ['Not sent yet, and kept on this phone until you log in here again', 'မပို့ရသေးဘဲ ဤဖုန်းတွင် ပြန်ဝင်သည်အထိ သိမ်းထားသည်'],
  });
  private readonly deregistering = signal(false);
  private readonly ending = this.session.single<void>();

  /** The user asked to leave: they are signed out here whatever the server answers. */
  logOut(): Promise<void> {
    return this.end(() => this.tellAndLeave());
  }

  /** Gives up the user's registration; they stay signed in unless the server agrees. */
  async deregister(): Promise<void> {
    const fields = { n1: this.session.user()?.empSK };
    const asking = { reply: serviceReply, callSite: 135, busy: this.deregistering };
    if (await this.server.perform('serviceReg/unregisterEmployee', fields, asking)) await this.leave();
  }

  /** Tells the user that the session has ended, and signs them out. */
  async sessionExpired(): Promise<void> {
    if (!this.session.user() || this.deregistering()) return;
    const texts = { title: 'Session is Expired', message: this.textData().expired };
    return this.end(() =>
      this.overlays
        .alert(texts, ['Yes'], () => void this.appLife.exit())
        .then(this.session.later(() => this.tellAndLeave())),
    );
  }

  /**
   * Asks whether the session still holds and signs the user out when it does not. True only when it holds. Fails when the
   * server does not say.
   */
  async checktologout(): Promise<boolean> {
    const t1 = this.session.user()?.t1;
    if (!t1) return false;
    if (await this.check.holds()) return true;
    const { id: t2 } = await this.device.info();
    await this.server.post('serviceLogin/LoginOut', { t1, t2 }, { reply: anything });
    this.server.post('serviceLogin/logOut', {}, { reply: anything }).catch((failure) => log.info('logOut', failure));
    await this.leave();
    void this.overlays.toast(this.textData().expired);
    return false;
  }

  /** The same check behind a press that does not wait for it: what the press opens is drawn first. */
  async checkWhenIdle(): Promise<void> {
    await this.appLife.idle();
    await logFailures('Session check', this.checktologout());
  }

  /** A session ends once, however many screens notice: those that still ask meanwhile hear that it has expired. */
  private end(by: () => Promise<void>): Promise<void> {
    return this.ending.run(by);
  }

  private async tellAndLeave(): Promise<void> {
    const user = this.session.user();
    if (!user) return;
    const isThere = this.session.asker();
    const { id } = await this.device.info();
    const fields = { t1: user.n7, t2: id };
    const told = this.server
      .read('serviceRegistrationAPI/logout', fields, { reply: serviceReply, callSite: 400 })
      .then(async (reply) => {
        // The user is out all the same: a refusal without words leaves nothing to say.
        if (reply?.msgDesc && !reply.state) await this.overlays.toast(reply.msgDesc);
      });
    const isLate = new Promise((after) => setTimeout(after, goodbye));
    await this.overlays.during(Promise.race([told, isLate]).then(() => (isThere() ? this.leave() : undefined)));
  }

  /** Signs the user out on this phone, without a word to the server. */
  async leave(): Promise<void> {
    if (!this.session.user()) return;
    const waiting = this.outbox.count();
    this.live.close();
    this.position.stop();
    void this.push.forget();
    void this.staged.removeOldRecords();
    // Whatever the phone cannot delete, the user is out.
    await logFailures(
      'Something of the user stays',
      this.session.end(),
      this.database.forgetUser(),
      this.downloads.clear(),
      clearLeftovers({ uploads: true }),
      this.outbox.forgetDelivered(),
      this.removeFiles(),
    );
    await this.navigation.setRoot('RegisterPage');
    if (waiting > 0) void this.overlays.toast(`${this.textData().waiting}: ${waiting}`, 5000);
  }

  /** Only the files of what waits to be sent stay, whoever has made it. */
  private async removeFiles(): Promise<void> {
    const [files, times, logs] = await Promise.all([
      this.outbox.waitingFiles(),
      this.database.rows('checkin_data1'),
      this.database.rows('dailyLog'),
    ]);
    const photos = [...times.flatMap(({ t6 }) => t6 ?? []), ...logs.flatMap(({ t17, t18 }) => [t17, t18])];
    await this.staged.keepOnly([...files, ...photos]);
  }
}
