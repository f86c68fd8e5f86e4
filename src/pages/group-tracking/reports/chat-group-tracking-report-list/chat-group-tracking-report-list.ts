import { Component, effect, inject, input, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { calendarOutline, mailOutline } from 'ionicons/icons';
import { TitleBar } from '@/components/frame/title-bar';
import { DateRangeBar } from '@/components/lists/date-range-bar';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { chosenDays } from '@/providers/lists/chosen-days';
import { PagedList } from '@/providers/lists/paged-list';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import type { CallSite } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { dayAs } from '@/providers/texts/day-as';
import { Spoken } from '@/providers/texts/spoken';
import type { ChatChannel } from '@/records/chat/chat';
import { type ReportDay, trackingDayCount } from '@/records/chat/group-tracking';
import { list, number, record } from '@/records/reader';

const daysReply = record({ totalCount: number, datalist: list(trackingDayCount) });
const furtherRows = 10;

/** The days on which members of a group have checked in, each with its count. */
@Component({
  selector: 'page-chat-group-tracking-report-list',
  templateUrl: './chat-group-tracking-report-list.html',
  styles: `
    ion-item ion-icon {
      margin-inline-end: var(--app-space-l);
    }

    ion-item ion-label {
      font-weight: 600;
      white-space: pre-wrap;
    }
  `,
  imports: [
    DateRangeBar,
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    ListStatus,
    LoadMore,
    Spoken,
    TitleBar,
  ],
})
export class ChatGroupTrackingReportListPage {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  /** The group, and its key once more. */
  readonly data = input.required<ChatChannel>();
  readonly gpsys = input(0);

  protected readonly icons = { calendarOutline, mailOutline };
  protected readonly days = chosenDays('Start Date must be earlier than End Date');
  protected readonly list = new PagedList((page, callSite) => this.getreport(page, callSite), { callSite: 46 });
  private readonly firstRows = innerHeight >= 700 ? 15 : 10;

  constructor() {
    void this.days.suggest();
    onReopening(() => {
      void this.list.catchUp();
      void this.days.catchUp();
    });
    effect(() => {
      this.days.range();
      this.list.show([]);
      void untracked(this.list.reload);
    });
  }

  protected async openDay(report: ReportDay) {
    const chatData = this.data();
    await Promise.all([this.store.set('report', report), this.store.set('chatData', chatData)]);
    await this.navigation.push('ChatGroupTrackingreportTabsPage', { report, chatData });
  }

  protected sendEmail() {
    return this.navigation.push('EmailSummaryPage', { gpName: this.data().t2, gpsys: this.gpsys() });
  }

  /** `size` is the number of the last row that is asked for. */
  private async getreport(page: number, callSite?: CallSite) {
    const { from: t2 = '', to: t3 = '' } = this.days.range() ?? {};
    const size = this.firstRows + page * furtherRows;
    const fields = { t1: 2, n1: 0, n6: this.data().channelkey, start: page && size - furtherRows, size, t2, t3 };
    const reply = await this.server.readRows('serviceChat/getTrackingRecordCountByRef', fields, {
      reply: daysReply,
      callSite,
    });
    if (!reply) return undefined;
    return {
      rows: reply.datalist.map((day): ReportDay => ({ ...day, dateorg: day.t1, t1: dayAs(day.t1, 'dd MMM  yyyy') })),
      more: reply.totalCount > size && !!this.session.user()?.attID,
    };
  }
}
