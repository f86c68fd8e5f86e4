import { Component, computed, DestroyRef, effect, inject, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonMenuButton } from '@ionic/angular/ion-menu-button';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { settingsOutline } from 'ionicons/icons';
import { TileGrid } from '@/components/menus/tile-grid';
import { AppLife } from '@/platform/app-life';
import { Browser } from '@/platform/browser';
import { NetworkProvider } from '@/platform/network/network';
import { platformName } from '@/platform/phone';
import { Attendance } from '@/providers/attendance/attendance';
import { CheckIn } from '@/providers/attendance/check-in';
import { Events } from '@/providers/events';
import { HomeData } from '@/providers/menus/home-data';
import { InOutOutbox } from '@/providers/attendance/in-out-outbox';
import { texts } from '@/providers/texts/language';
import { log } from '@/providers/log';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { PlaceTracking } from '@/providers/places/place-tracking';
import { QrScan } from '@/providers/qr/qr-scan';
import { SignOut } from '@/providers/session/sign-out';
import { TimeInOut } from '@/providers/attendance/time-in-out';
import type { MenuItem } from '@/records/home/menu';
import { DayCard } from './day-card';
import { HomeFooter } from './home-footer';
import { HomeTiles } from './home-tiles';
import { Reminders } from './reminders';
import { VoiceCommands } from './voice-commands';

/** The first screen of a signed-in user: how their day stands, and the ways to everything else. */
@Component({
  selector: 'page-home',
  templateUrl: './home.html',
  imports: [
    DayCard,
    HomeFooter,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonIcon,
    IonMenuButton,
    IonTitle,
    IonToolbar,
    TileGrid,
  ],
})
export class HomePage {
  private readonly attendance = inject(Attendance);
  private readonly browser = inject(Browser);
  private readonly checkIn = inject(CheckIn);
  protected readonly data = inject(HomeData);
  private readonly navigation = inject(Navigation);
  private readonly outbox = inject(InOutOutbox);
  private readonly overlays = inject(Overlays);
  private readonly qr = inject(QrScan);
  private readonly reminders = inject(Reminders);
  private readonly signOut = inject(SignOut);
  private readonly tiles = inject(HomeTiles);
  private readonly timeInOut = inject(TimeInOut);
  private readonly voice = inject(VoiceCommands);

  /** True while no other screen covers this one. */
  private inFront = false;
  /** True from the first attendance notice on: the user is then reminded at any hour. */
  private notified = false;

  protected readonly icons = { settings: settingsOutline };
  protected readonly textData = texts({
    settings: ['Settings', 'ဆက်တင်များ'],
    failedAgain: [
      'It did not work this time either. Please try again later.',
      'ယခုတစ်ကြိမ်လည်း မအောင်မြင်ပါ။ နောက်မှ ထပ်ကြိုးစားပါ။',
    ],
  });
  protected readonly badges = computed(() => {
    const { approvals, requests, team, teamOvertime } = this.data.counts();
    return {
      'ios-contacts-outline': [team, teamOvertime],
      'ios-briefcase-outline': [approvals + requests],
    };
  });

  private readonly stored = this.data.restore();

  constructor() {
    const events = inject(Events);
    events.publish('remove-noti');
    events.on('noti-resume', () => {
      if (this.notified) return;
      this.notified = true;
      void this.refresh();
    });
    inject(PlaceTracking).initBackgroundMode();
    inject(AppLife).onResume(() => this.resume(), inject(DestroyRef));

    const { online } = inject(NetworkProvider);
    effect(() => {
      if (online()) untracked(() => this.hasFailed() && this.refresh());
    });
  }

  async ionViewWillEnter() {
    this.inFront = true;
    await this.refresh();
  }

  ionViewWillLeave() {
    this.inFront = false;
  }

  /** Asks how the day stands, and sends the times that are still to be sent. */
  private async refresh({ remind = true } = {}) {
    await this.stored;
    const [known] = await Promise.all([this.data.getAllHomeData(), this.outbox.restore()]);
    const sent = known?.state !== false && (await this.sendWaiting());
    const reply = sent ? await this.data.getAllHomeData() : known;
    const rules = (remind && reply?.flag) || {};
    if (reply?.state === false) await this.signOut.sessionExpired();
    else if (reply && this.inFront) await this.reminders.readTimeInOutRemainder(rules, this.notified);
  }

  /** True when the server took any. Nothing is sent while the same time may be on its way by an office's code. */
  private async sendWaiting(): Promise<boolean> {
    await this.outbox.settleByLast();
    const isAtCode = this.qr.isScanning() || this.attendance.atOfficeCode();
    return this.outbox.waiting().length > 0 && !isAtCode && this.timeInOut.sendWaiting();
  }

  protected async tryAgain() {
    await this.refresh();
    const hasFailed = this.hasFailed() || !this.attendance.last();
    if (hasFailed && this.inFront) await this.overlays.toast(this.textData().failedAgain);
  }

  /** A user who comes back from the camera or the scanner is recording a time: a reminder would ask for it twice. */
  private resume(): void {
    if (this.inFront) void this.refresh({ remind: !this.attendance.busy() && !this.qr.isScanning() });
  }

  private hasFailed(): boolean {
    return !this.data.reachable() || this.outbox.waiting().length > 0;
  }

  protected itemTapped(tile: MenuItem) {
    void this.signOut.checktologout();
    return this.tiles.open(tile);
  }

  protected async clickFooterItems({ t1, t3 }: MenuItem) {
    switch (t3) {
      case 'ios-pin':
        return this.timeInOut.gocheckinout({ pressed: true });
      case 'ios-locate-outline':
        return this.checkIn.startdaily();
      case 'md-qr-scanner':
        return this.qr.QrScan();
      case 'md-mic':
        return this.voice.startListen();
      case 'ios-card-outline':
        return this.navigation.push('EmployeeCardPage');
      case 'md-globe':
        return this.browser.open(platformName === 'ios' ? 'maps://?q=' : 'geo://?q=');
    }
    const screen = ({ Facilities: 'DoorLockPage', Emotion: 'EmotionPage', Health: 'HealthPage' } as const)[t1];
    return screen ? this.navigation.push(screen) : log.info('Nothing behind the footer entry', t3);
  }

  protected presentPopover(event: Event) {
    return this.navigation.menu('HomepopoverPage', event);
  }
}
