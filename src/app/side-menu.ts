import { afterNextRender, Component, computed, inject, linkedSignal, signal, viewChild } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonMenu } from '@ionic/angular/ion-menu';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import {
  chatbubblesOutline,
  cloudDownloadOutline,
  documentTextOutline,
  homeOutline,
  locationOutline,
  notificationsOutline,
  qrCodeOutline,
} from 'ionicons/icons';
import { Counts } from '@/app/counts';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { ChatDetails } from '@/providers/chat/chat-details';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { CurrentPosition } from '@/providers/places/current-position';
import { Events } from '@/providers/events';
import { texts } from '@/providers/texts/language';
import { syllables } from '@/providers/texts/syllables';
import { log } from '@/providers/log';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { menuRow } from '@/records/home/menu';
import { list } from '@/records/reader';

interface Entry {
  title: string;
  icon: string;
  open: () => Promise<unknown>;
  /** What waits there to be seen. */
  count?: number;
}

/** The menu at the side of the screens: the signed-in user, and the ways to the main screens. */
@Component({
  selector: 'app-side-menu',
  imports: [
    IonBadge,
    IonButton,
    IonContent,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonMenu,
    IonToolbar,
    StoredPhoto,
  ],
  templateUrl: './side-menu.html',
  styleUrl: './side-menu.css',
})
export class SideMenu {
  private readonly chatDetails = inject(ChatDetails);
  private readonly counts = inject(Counts);
  private readonly events = inject(Events);
  private readonly locations = inject(CheckinLocations);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly position = inject(CurrentPosition);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  private readonly menu = viewChild.required(IonMenu);

  protected readonly isOpen = signal(false);
  protected readonly user = this.session.user;
  /** The sign-in screen ends the swipe that opens the menu, for the rest of the run: the menu's button stays. */
  protected readonly canSwipe = linkedSignal<boolean, boolean>({
    source: () => !!this.user(),
    computation: (isSignedIn, before) => isSignedIn && (before?.value ?? true),
  });
  protected readonly qrCodeOutline = qrCodeOutline;
  protected readonly syllables = syllables;
  protected readonly textData = texts({
    home: ['Home', 'ပင်မစာမျက်နှာ'],
    myDay: ['My Day', 'နေ့စဉ်မှတ်တမ်း'],
    collaboration: ['Collaboration', 'ဆွေးနွေးခြင်း'],
    locations: ['Locations', 'နေရာများ'],
    notifications: ['Notifications', 'အသိပေးချက်များ'],
    registerHome: ['Register Home', 'Register Home'],
    qrCode: ['My QR code', 'ကျွန်ုပ်၏ QR ကုဒ်'],
  });

  protected readonly pages = computed<Entry[]>(() => {
    const { home, myDay, collaboration, locations, notifications, registerHome } = this.textData();
    const { chatnoticount, noticount, wfhflag } = this.counts.current();
    return [
      { title: home, icon: homeOutline, open: () => this.navigation.goHome() },
      { title: myDay, icon: documentTextOutline, open: () => this.openMyDay() },
      { title: collaboration, icon: chatbubblesOutline, count: chatnoticount, open: () => this.openCollaboration() },
      { title: locations, icon: cloudDownloadOutline, open: () => this.downloadLocations() },
      {
        title: notifications,
        icon: notificationsOutline,
        count: noticount,
        open: () => this.openNotifications(),
      },
      ...(wfhflag === false
        ? [{ title: registerHome, icon: locationOutline, open: () => this.saveLocationData() }]
        : []),
    ];
  });

  constructor() {
    afterNextRender(() => this.navigation.awaitsMenu()?.() && this.menu().open());
  }

  protected open() {
    this.isOpen.set(true);
    // Nobody has told yet whether the user has a home.
    if (this.counts.current().wfhflag === undefined) void this.counts.read();
  }

  protected async openPage(open: () => Promise<unknown>) {
    await this.menu().close();
    await open();
  }

  protected gotoProfile() {
    return this.openPage(() => this.navigation.show('ProfilePage'));
  }

  protected gotoScann() {
    return this.openPage(() => this.navigation.show('CheckinQrPage'));
  }

  private async openMyDay() {
    this.counts.hideAttendance();
    if (!(await this.offers('CheckinPage'))) return this.refuse();
    this.events.publish('chatnoti', 'checkinclear');
    return this.navigation.show('AttendTrackingTabPage');
  }

  private async openCollaboration() {
    this.counts.hideAttendance();
    if (!(await this.offers('TabsPage'))) return this.refuse();
    const { userName, t1, n7 } = this.session.user()!;
    if (await this.chatDetails.areWhole(userName, t1, n7 > 0)) await this.navigation.show('SupertabsPage');
  }

  /** A list that is open already is to hold what the entry has counted. */
  private openNotifications() {
    this.events.publish('remove-noti');
    return this.navigation.show('NotiListPage');
  }

  private async downloadLocations() {
    await this.locations.getLocationList(1).catch((failure) => log.info('The places stay as they are', failure));
  }

  /** Offers to register where the phone is as the user's home. */
  private async saveLocationData() {
    const isHere = this.navigation.asker();
    const fix = await this.overlays.during(this.position.require());
    if (!fix || !isHere()) return;
    await this.navigation.dialog('PopoverConfirmLocationPage', {
      name: `#WFH - ${this.session.user()?.userName}`,
      latitude: fix.latitude.toFixed(6),
      longitude: fix.longitude.toFixed(6),
    });
    // With a home, the entry is gone.
    await this.counts.read();
  }

  /** Whether the home screen's menu holds an available entry with this target key. */
  private async offers(target: string) {
    const rows = list(menuRow)(await this.store.get('menulistdata'));
    return rows.some(({ data }) => data.some(({ t4, n5 }) => t4 === target && n5 === 0));
  }

  private async refuse() {
    await this.overlays.alert({ title: 'Not available for this menu.' }, ['OK']);
  }
}
