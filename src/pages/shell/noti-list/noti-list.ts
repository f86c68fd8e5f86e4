import { Component, inject } from '@angular/core';
import { IonAvatar } from '@ionic/angular/ion-avatar';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';

import { ListStatus, noResultFound } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { Refresher } from '@/components/lists/refresher';
import { TitleBar } from '@/components/frame/title-bar';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import { texts } from '@/providers/texts/language';
import { log } from '@/providers/log';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import type { CallSite } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import { shownDay, timeFormat } from '@/providers/texts/time-texts';
import { type NoticeKind, noticeKinds, type Notification, notification } from '@/records/home/notification';
import { anything, list, number, record } from '@/records/reader';

const notificationsReply = record({ totalCount: number, data: list(notification) });

const pageSize = 30;

type Opening = () => Promise<void>;

/** The user's notifications. The first page as last received shows until the server answers. */
@Component({
  selector: 'page-noti-list',
  templateUrl: './noti-list.html',
  styleUrl: './noti-list.css',
  imports: [IonAvatar, IonContent, IonItem, IonLabel, IonList, ListStatus, LoadMore, Refresher, TitleBar],
})
export class NotiListPage {
  private readonly events = inject(Events);
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly store = inject(KeyValueStore);

  protected readonly textData = texts({
    title: ['Notifications', 'အသိပေးချက်များ'],
    none: noResultFound,
  });
  protected readonly list = new PagedList((page, callSite) => this.getNotiData(page, callSite), {
    key: 'n1',
    callSite: '',
  });
  protected readonly shownDay = shownDay;
  protected readonly timeFormat = timeFormat;

  /** What a notification opens. */
  private readonly openings: Partial<Record<number, Opening>> = {
    [noticeKinds.chat]: () => this.navigation.push('SupertabsPage'),
    [noticeKinds.approval]: async () =>
      this.navigation.push('HomePaperlessPage', { myofficesys: await this.store.get('officeSys') }),
    [noticeKinds.attendance]: () => this.navigation.push('AttendTrackingTabPage'),
  } satisfies Record<NoticeKind, Opening>;

  constructor() {
    this.events.on('remove-noti', this.list.catchUp);
    onReopening(this.list.catchUp);
    void this.open();
  }

  protected async goDetail({ n1, n2, notitype }: Notification) {
    if (n2 === 0) void this.markRead(n1);
    await this.openings[notitype]?.();
  }

  private async open() {
    const copy = await this.store.copy('offlinenotilist');
    this.list.show(list(notification)(copy?.value), copy?.asOf);
    await this.list.reload();
  }

  private async getNotiData(page: number, callSite?: CallSite): Promise<Page<Notification> | undefined> {
    const start = page * pageSize;
    const end = start + pageSize;
    const reply = await this.server.readRows(
      'serviceNotification/getNotilist',
      { start, end },
      { reply: notificationsReply, callSite },
    );
    if (!reply) return undefined;
    const rows = reply.data;
    if (page === 0 && rows.length > 0) await this.store.keep('offlinenotilist', rows);
    return { rows, more: reply.totalCount > end };
  }

  private async markRead(syskey: number) {
    try {
      await this.server.change('serviceNotification/updateNoti', { syskey }, { reply: anything });
      this.events.publish('remove-noti');
    } catch (failure) {
      log.info('The notification stays unread', failure);
    }
  }
}
