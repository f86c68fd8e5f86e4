import { Component, computed, inject, input, type OnInit, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { arrowForward } from 'ionicons/icons';
import { BusySpinner } from '@/components/busy-spinner';
import { DateRangeBar } from '@/components/date-range-bar';
import { FilterToggle } from '@/components/filter-toggle';
import { LoadMore } from '@/components/load-more';
import { NoData } from '@/components/no-data';
import { TitleBar } from '@/components/title-bar';
import { DateRange } from '@/providers/date-range';
import { texts } from '@/providers/language';
import { Navigation } from '@/providers/navigation';
import { TenantServer } from '@/providers/tenant-server';
import { recordDay, shownDay } from '@/providers/time-texts';
import type { TrackingRecord } from '@/records/locations';
import type { ServiceReply } from '@/records/session';

/** How many records are asked for at a time. */
const pageSize = 10;

interface TrackingReply extends ServiceReply {
  datalist?: TrackingRecord[];
  /** How many records there are in the range. */
  totalCount: number;
}

const nothing = { isAnswered: false, records: [] as TrackingRecord[], size: 0, totalCount: 0 };

/** An employee's check-in activities in a range of days. */
@Component({
  selector: 'page-tracking-root',
  templateUrl: './tracking-root.html',
  styleUrl: './tracking-root.css',
  imports: [
    BusySpinner,
    DateRangeBar,
    FilterToggle,
    IonButton,
    IonCheckbox,
    IonContent,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonRefresher,
    IonRefresherContent,
    LoadMore,
    NoData,
    TitleBar,
  ],
})
export class TrackingRootPage implements OnInit {
  private readonly dateRange = inject(DateRange);
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);

  /** The employee whose activities these are. */
  readonly data = input.required<{ syskey: number }>();

  protected readonly textData = texts({
    title: ['Tracking', 'လမ်းကြောင်း'],
    none: ['No Result Found', 'ဒေတာမရှိပါ'],
  });
  protected readonly searchIcon = arrowForward;

  protected readonly isFiltering = signal(false);
  protected readonly startDate = signal('');
  protected readonly endDate = signal('');
  /** Whether the days are those that the server suggests. */
  protected readonly isAll = signal(true);

  protected readonly isLoading = signal(false);
  /** What has come for the question of the moment. */
  private readonly loaded = signal(nothing);
  /** Counts the questions: an answer to an earlier one is nobody's any more. */
  private question = 0;

  protected readonly isEmpty = computed(() => this.loaded().isAnswered && this.rows().length === 0);
  protected readonly hasMore = computed(() => this.loaded().size < this.loaded().totalCount);
  protected readonly isAtEnd = computed(() => !this.hasMore() && this.loaded().totalCount > pageSize);
  protected readonly rows = computed(() =>
    this.loaded().records.map((record) => ({
      record,
      day: /^\d{8}$/.test(record.t1) ? shownDay(record.t1) : '',
      place: !record.t14 || record.t7 === record.t15 ? record.t7 : `${record.t7}-${record.t15}`,
      time: record.t14 ? `${record.t13} - ${record.t14}` : record.t13,
    })),
  );

  ngOnInit() {
    return this.getalldata(true);
  }

  /** Lists the days that the server suggests, or those that are chosen. */
  protected async getalldata(isAll: boolean) {
    this.isAll.set(isAll);
    const question = ++this.question;
    this.loaded.set(nothing);
    this.isLoading.set(true);
    if (isAll) {
      const [start, end] = await this.dateRange.getDateRangeFromServer();
      if (question !== this.question) return;
      this.startDate.set(start);
      this.endDate.set(end);
    }
    await this.doInfinite();
    if (question === this.question) this.isLoading.set(false);
  }

  protected async doRefresh(refresher: HTMLIonRefresherElement) {
    await refresher.complete();
    await this.getalldata(this.isAll());
  }

  /** Adds the next records; those that don't come are asked for again the next time. */
  protected readonly doInfinite = async () => {
    const question = this.question;
    const { records, size } = this.loaded();
    const reply = await this.server.read<TrackingReply>(
      'serviceAttendance/readTrackingRecord',
      {
        t1: 2,
        n1: this.data().syskey,
        start: size + 1,
        size: size + pageSize,
        t2: recordDay(this.startDate()),
        t3: recordDay(this.endDate()),
      },
      { callSite: 341, quietOffline: true },
    );
    if (!reply || question !== this.question) return;
    const { state, totalCount, datalist = [] } = reply;
    this.loaded.set(
      state
        ? { isAnswered: true, records: [...records, ...datalist], size: size + pageSize, totalCount }
        : { ...nothing, isAnswered: true },
    );
  };

  protected gotoDetail(data: TrackingRecord) {
    return this.navigation.push('TrackingRootDetailPage', { data });
  }
}
