import { Component, computed, inject, input, type OnInit, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { arrowForward } from 'ionicons/icons';
import { DateRangeBar } from '@/components/lists/date-range-bar';
import { FilterToggle } from '@/components/lists/filter-toggle';
import { ListStatus, noResultFound } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { Refresher } from '@/components/lists/refresher';
import { TitleBar } from '@/components/frame/title-bar';
import { DateRange } from '@/providers/lists/date-range';
import { onReopening } from '@/providers/screens/reopening';
import { texts } from '@/providers/texts/language';
import { ChangefontProvider } from '@/providers/texts/myanmar-text';
import { Navigation } from '@/providers/screens/navigation';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import type { CallSite } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Spoken } from '@/providers/texts/spoken';
import { formToday, recordDay, shownDay } from '@/providers/texts/time-texts';
import { type TrackingRecord, trackingRecord } from '@/records/attendance/locations';
import { flag, list, number, record } from '@/records/reader';

/** How many records are asked for at a time. */
const pageSize = 10;

const trackingReply = record({
  state: flag,
  datalist: list(trackingRecord),
  /** How many records there are in the range. */
  totalCount: number,
});

/** An employee's check-in activities in a range of days. */
@Component({
  selector: 'page-tracking-root',
  templateUrl: './tracking-root.html',
  styleUrl: './tracking-root.css',
  imports: [
    DateRangeBar,
    FilterToggle,
    IonButton,
    IonCheckbox,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    ListStatus,
    LoadMore,
    Refresher,
    Spoken,
    TitleBar,
  ],
})
export class TrackingRootPage implements OnInit {
  private readonly dateRange = inject(DateRange);
  private readonly encodings = inject(ChangefontProvider);
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);

  /** The employee whose activities these are. */
  readonly data = input.required<{ syskey: number }>();

  protected readonly textData = texts({
    title: ['Tracking', 'လမ်းကြောင်း'],
    none: noResultFound,
  });
  protected readonly searchIcon = arrowForward;

  protected readonly isFiltering = signal(false);
  protected readonly startDate = signal(formToday());
  protected readonly endDate = signal(this.startDate());
  /** Whether the days are those that the server suggests. */
  protected readonly isAll = signal(true);

  /** The first and the last day that the list is of; the fields may hold others already. */
  private days: readonly string[] = [];

  protected readonly list = new PagedList((page, callSite) => this.getDailyList(page, callSite), { callSite: 341 });
  protected readonly hasPages = computed(() => this.list.rows().length > pageSize);
  protected readonly rows = computed(() =>
    this.list.drawn.rows().map((record) => ({
      record,
      day: /^\d{8}$/.test(record.t1) ? shownDay(record.t1) : '',
      place: !record.t14 || record.t7 === record.t15 ? record.t7 : `${record.t7}-${record.t15}`,
      time: record.t14 ? `${record.t13} - ${record.t14}` : record.t13,
    })),
  );

  constructor() {
    onReopening(() => this.catchUp());
  }

  ngOnInit() {
    return this.getalldata(true);
  }

  protected readonly doRefresh = () => this.getalldata(this.isAll());

  /** Lists the days that the server suggests, or those that are chosen. */
  protected async getalldata(isAll: boolean) {
    this.isAll.set(isAll);
    if (isAll) await this.suggestDays();
    this.days = this.chosenDays();
    this.list.show([]);
    await this.list.reload();
  }

  /** The days that the server suggests grow with each day. */
  private async catchUp() {
    if (this.isAll() && String(this.days) === String(this.chosenDays())) {
      await this.suggestDays();
      this.days = this.chosenDays();
    }
    await this.list.catchUp();
  }

  private async suggestDays() {
    const [start, end] = await this.dateRange.getDateRangeFromServer();
    // Days that the user has chosen in the meantime stay.
    if (!this.isAll()) return;
    this.startDate.set(start);
    this.endDate.set(end);
  }

  private chosenDays() {
    return [this.startDate(), this.endDate()].map(recordDay);
  }

  private async getDailyList(page: number, callSite?: CallSite): Promise<Page<TrackingRecord> | undefined> {
    const [t2, t3] = this.days;
    const size = (page + 1) * pageSize;
    const reply = await this.server.readRows(
      'serviceAttendance/readTrackingRecord',
      { t1: 2, n1: this.data().syskey, start: page * pageSize + 1, size, t2, t3 },
      { reply: trackingReply, callSite, quietOffline: true },
    );
    if (!reply) return undefined;
    const rows = (reply.state ? reply.datalist : []).map((record) => ({
      ...record,
      t7: this.encodings.readable(record.t7),
      t15: this.encodings.readable(record.t15),
    }));
    return { rows, more: reply.state && reply.totalCount > size };
  }

  protected gotoDetail(data: TrackingRecord) {
    return this.navigation.push('TrackingRootDetailPage', { data });
  }
}
