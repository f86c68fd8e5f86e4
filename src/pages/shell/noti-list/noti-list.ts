import { Component, inject, signal } from '@angular/core';
import { IonAvatar } from '@ionic/angular/ion-avatar';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonNote } from '@ionic/angular/ion-note';
import { BusySpinner } from '@/components/busy-spinner';
import { LoadMore } from '@/components/load-more';
import { NoData } from '@/components/no-data';
import { TitleBar } from '@/components/title-bar';
import { KeyValueStore } from '@/platform/key-value-store';
import { Events } from '@/providers/events';
import { texts } from '@/providers/language';
import { log } from '@/providers/log';
import { Navigation } from '@/providers/navigation';
import { TenantServer } from '@/providers/tenant-server';
import { shownDay, timeFormat } from '@/providers/time-texts';
import type { Notification } from '@/records/notification';

interface NotificationsReply {
  totalCount: number;
  data?: Notification[];
}

const pageSize = 30;

/** The user's notifications. The first page as last received shows until the server answers. */
@Component({
  selector: 'page-noti-list',
  templateUrl: './noti-list.html',
  styleUrl: './noti-list.css',
  imports: [BusySpinner, IonAvatar, IonContent, IonItem, IonLabel, IonList, IonNote, LoadMore, NoData, TitleBar],
})
export class NotiListPage {
  private readonly events = inject(Events);
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly store = inject(KeyValueStore);

  protected readonly textData = texts({
    title: ['Notifications', 'အသိပေးချက်များ'],
    none: ['No Result Found', 'ဒေတာမရှိပါ'],
  });
  protected readonly rows = signal<readonly Notification[]>([]);
  protected readonly more = signal(false);
  protected readonly isLoading = signal(true);
  protected readonly shownDay = shownDay;
  protected readonly timeFormat = timeFormat;

  /** Where the next page starts. */
  private start = 0;
  private question = 0;

  constructor() {
    this.events.on('remove-noti', () => this.refresh());
    void this.open();
  }

  protected readonly doInfinite = () => this.getNotiData();

  protected async goDetail({ n1, n2, notitype }: Notification) {
    if (n2 === 0) void this.markRead(n1);
    switch (Number(notitype)) {
      case 2:
        return this.navigation.pushByName('SupertabsPage');
      case 3:
        return this.navigation.push('HomePaperlessPage', { myofficesys: await this.store.get('officeSys') });
      case 4:
        return this.navigation.pushByName('AttendTrackingTabPage');
    }
  }

  private async open() {
    this.rows.set((await this.store.get('offlinenotilist')) ?? []);
    await this.refresh();
  }

  private refresh() {
    this.start = 0;
    return this.getNotiData(this.isLoading);
  }

  /** Asks for the next page. Without an answer the list stays, and the same page is asked for again next time. */
  private async getNotiData(busy?: typeof this.isLoading) {
    const question = ++this.question;
    const { start } = this;
    const end = start + pageSize;
    const reply = await this.server.read<NotificationsReply>(
      'serviceNotification/getNotilist',
      { start, end },
      { callSite: '', busy },
    );
    if (question !== this.question) return;
    this.more.set(!reply || reply.totalCount > end);
    if (!reply) return;
    const rows = reply.data ?? [];
    this.start = end;
    this.rows.update((shown) => (start === 0 ? rows : [...shown, ...rows]));
    if (start === 0 && rows.length > 0) await this.store.set('offlinenotilist', rows);
  }

  private async markRead(syskey: number) {
    try {
      await this.server.post('serviceNotification/updateNoti', { syskey });
      this.events.publish('remove-noti');
    } catch (failure) {
      log.info('The notification stays unread', failure);
    }
  }
}
