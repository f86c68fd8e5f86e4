import { Component, computed, DestroyRef, effect, inject, untracked } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { AppIcon } from '@/components/menus/app-icon';
import { TileGrid } from '@/components/menus/tile-grid';
import { AppLife } from '@/platform/app-life';
import { NetworkProvider } from '@/platform/network/network';
import { scattered } from '@/platform/scattered';
import { Attendance } from '@/providers/attendance/attendance';
import { Events } from '@/providers/events';
import { HomeData } from '@/providers/menus/home-data';
import { texts } from '@/providers/texts/language';
import { onDemand } from '@/providers/on-demand';
import { PlaceTracking } from '@/providers/places/place-tracking';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { onNewDay } from '@/providers/today';
import type { MenuItem } from '@/records/home/menu';
import { DayCard } from './day-card';
import { HomeFooter } from './home-footer';
import { RefusedTimes } from './refused-times';

/** How long the screen waits before it asks a server again that gave no answer. */
const firstWait = 5000;

/** The first screen of a signed-in user: how their day stands, and the ways to everything else. */
@Component({
  selector: 'page-home',
  templateUrl: './home.html',
  // Ionic's own buttons would make every start longer.
  styles: `
    ion-toolbar > button {
      display: grid;
      place-items: center;
      width: min(3rem, 15vw);
      height: min(3rem, 15vw);
      margin: 0 2px;
      padding: 0;
      border-radius: 50%;
      background: none;
      color: inherit;
      font-size: min(1.5rem, 7.5vw);
    }

    /* Large letters grow as far as the name has room. */
    ion-title {
      font-size: min(1.25rem, 7vw);
    }
  `,
  imports: [AppIcon, DayCard, HomeFooter, IonContent, IonHeader, IonTitle, IonToolbar, RefusedTimes, TileGrid],
})
export class HomePage {
  private readonly actions = onDemand(() => import('./home-actions').then((m) => m.HomeActions));
  private readonly appLife = inject(AppLife);
  private readonly attendance = inject(Attendance);
  protected readonly data = inject(HomeData);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);

  /** True while no other screen covers this one. */
  private inFront = false;

  protected readonly textData = texts({
    menu: ['Menu', 'မီနူး'],
    settings: ['Settings', 'ဆက်တင်များ'],
    failedAgain: [
      'It did not work this time either. Please try again later.',
      'ယခုတစ်ကြိမ်လည်း မအောင်မြင်ပါ။ နောက်မှ ထပ်ကြိုးစားပါ။',
    ],
  });
  protected readonly hasRefused = computed(() => this.attendance.refused().length > 0);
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
    events.on('noti-resume', async () => (await this.actions()).reminders.takeNotice() && this.refresh());
    inject(PlaceTracking).initBackgroundMode();
    this.askAgain();
    this.appLife.onResume(() => void this.resume(), inject(DestroyRef));
    onNewDay(() => this.inFront && this.data.followDay());

    const { online } = inject(NetworkProvider);
    effect(() => {
      if (online() && this.appLife.isShown()) untracked(() => this.hasFailed() && this.refresh());
    });
  }

  /** One lost answer must not keep the user from timing in: the server is asked again, less and less often. */
  private askAgain(): void {
    let wait = firstWait;
    effect((onCleanup) => {
      if (this.data.isAsking()) return;
      if (this.data.reachable()) {
        wait = firstWait;
        return;
      }
      const timer = setTimeout(() => void this.resume(), scattered(wait));
      wait = Math.min(2 * wait, 60_000);
      onCleanup(() => clearTimeout(timer));
    });
  }

  async ionViewWillEnter() {
    this.inFront = true;
    await this.refresh();
  }

  ionViewWillLeave() {
    this.inFront = false;
  }

  /** Asks how the day stands, and sends the times that wait: the user is reminded of what is missing then. */
  private async refresh({ remind = true } = {}) {
    await this.stored;
    const reply = await this.data.getAllHomeData();
    const actions = await this.actions();
    if (reply?.state !== false) await this.attendance.sendWaiting();
    const rules = (remind && reply?.flag) || {};
    if (reply?.state === false) await actions.signOut.sessionExpired();
    else if (reply && this.inFront) await actions.reminders.readTimeInOutRemainder(rules);
  }

  protected async tryAgain() {
    await this.refresh();
    const hasFailed = this.hasFailed() || !this.attendance.told();
    if (hasFailed && this.inFront) await this.overlays.toast(this.textData().failedAgain);
  }

  /** A user who comes back from the camera or the scanner is recording a time: a reminder would ask for it twice. */
  private async resume() {
    if (this.inFront && this.appLife.isShown()) await this.refresh({ remind: !(await this.actions()).isRecording() });
  }

  private hasFailed(): boolean {
    return !this.data.reachable() || this.attendance.unsent().length > 0;
  }

  protected async itemTapped(tile: MenuItem) {
    await (await this.actions()).itemTapped(tile);
  }

  protected async clickFooterItems(item: MenuItem) {
    await (await this.actions()).clickFooterItems(item);
  }

  protected openSideMenu() {
    return this.navigation.openSideMenu();
  }

  protected presentPopover(event: Event) {
    return this.navigation.menu('HomepopoverPage', event);
  }
}
