import { effect, inject, Injector, Service, type Signal, type Type, untracked } from '@angular/core';
import { Counts } from '@/app/counts';
import { NotiregProvider } from '@/app/notireg';
import { PushMessages } from '@/app/push-messages';
import { SetbackWords } from '@/app/setback-words';
import { VersionCheck } from '@/app/version-check';
import { AppLife } from '@/platform/app-life';
import { LatePhoto } from '@/platform/media/late-photo';
import { StagedFiles } from '@/platform/files/staged-files';
import { NetworkProvider } from '@/platform/network/network';
import { PushNotifications } from '@/platform/network/push';
import { Attendance } from '@/providers/attendance/attendance';
import { AttendancePhotos } from '@/providers/attendance/attendance-photos';
import { OwnMessages } from '@/providers/chat/own-messages';
import { DailyLogs } from '@/providers/daily-log/daily-logs';
import { log } from '@/providers/log';
import type { KindName } from '@/providers/outbox/kind';
import { Outbox } from '@/providers/outbox/outbox';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { CurrentPosition } from '@/providers/places/current-position';
import { Session } from '@/providers/session/session';
import { SignOut } from '@/providers/session/sign-out';

/** Who opens the place of each kind in the outbox: what waits there leaves after a start, whatever screen shows. */
const senders: Record<KindName, Type<unknown>> = { dailyLog: DailyLogs, message: OwnMessages, time: Attendance };

/** What goes on behind the screens: once the app has started, when it returns to the foreground, and at a sign-in. */
@Service()
export class Background {
  private readonly appLife = inject(AppLife);
  private readonly attendancePhotos = inject(AttendancePhotos);
  private readonly counts = inject(Counts);
  private readonly injector = inject(Injector);
  private readonly latePhoto = inject(LatePhoto);
  private readonly locations = inject(CheckinLocations);
  private readonly network = inject(NetworkProvider);
  private readonly notireg = inject(NotiregProvider);
  private readonly outbox = inject(Outbox);
  private readonly position = inject(CurrentPosition);
  private readonly push = inject(PushNotifications);
  private readonly pushMessages = inject(PushMessages);
  private readonly session = inject(Session);
  private readonly setbackWords = inject(SetbackWords);
  private readonly signOut = inject(SignOut);
  private readonly staged = inject(StagedFiles);
  private readonly versionCheck = inject(VersionCheck);

  begin(): void {
    void this.versionCheck.run();
    for (const sender of Object.values(senders)) this.injector.get(sender);
    // What waits for its photo would leave without it.
    void this.latePhoto.listen((photo) => this.attendancePhotos.takeUp(photo)).finally(() => this.outbox.begin());
    // The first home screen has opened before anybody listened for it.
    if (this.session.user()) void this.counts.read();
    this.pushMessages.listen();
    this.setbackWords.begin();
    void this.staged.removeOldPhotos();
    this.appLife.onResume(() => this.resume());
    this.whenever(this.session.hasExpired, (hasExpired) => hasExpired && this.signOut.sessionExpired());
    this.whenever(this.session.tenant, () => this.notireg.followTenant());
    this.whenever(this.session.id, (id) => (id ? this.beginSession() : this.notireg.savenotiID()));
    // Who has left without a network would still get pushes here.
    this.whenever(this.network.online, (online) => online && !this.session.user() && this.notireg.savenotiID());
  }

  private resume(): void {
    void this.versionCheck.run();
    void this.notireg.followTenant();
    void this.notireg.savenotiID();
    if (!this.session.user()) return;
    void this.counts.read();
    void this.locations.readDaily();
  }

  /** Only a signed-in user is asked what the phone may do for them, one question after the other. */
  private async beginSession(): Promise<void> {
    void this.locations.readDaily();
    await this.push.askPermission();
    // The phone has a new address since the last user left, which no topic knows yet.
    void this.notireg.followTenant();
    void this.notireg.savenotiID();
    await this.position.find().catch((failure) => log.info('No first position', failure));
  }

  private whenever<T>(value: Signal<T>, act: (now: T) => unknown): void {
    effect(
      () => {
        const now = value();
        untracked(() => act(now));
      },
      { injector: this.injector },
    );
  }
}
