import { Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { NoData } from '@/components/lists/no-data';
import { Refresher } from '@/components/lists/refresher';
import { recordsOf } from '@/pages/attendance/my-day/own-records';
import { noDay, type Side, sidesOf } from '@/pages/attendance/my-day/record-sides';
import { Events } from '@/providers/events';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import type { CallSite } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { Spoken } from '@/providers/texts/spoken';
import type { AttendanceRecord } from '@/records/attendance/attendance';
import { incomplete, unregistered } from '@/records/attendance/place-text';

/** How many records are asked for at first, and how many more each time. */
const step = 30;

/** The user's own times in and out, a row for each record. */
@Component({
  selector: 'page-attendance-root',
  imports: [IonContent, IonItem, IonLabel, IonList, ListStatus, LoadMore, NoData, Refresher, Spoken],
  templateUrl: './attendance-root.html',
  styleUrl: './attendance-root.css',
})
export class AttendanceRootPage {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  protected readonly user = inject(Session).user()!;

  protected readonly list = new PagedList((page, callSite) => this.getcheckindata(page, callSite), {
    key: 'syskey',
    callSite: 26,
  });
  protected readonly rows = computed(() => this.list.drawn.rows().map(rowOf));
  /** How many records a list that begins again asks for at least. */
  private size = step;

  constructor() {
    // Who has recorded a time beside the list does not wait for it.
    inject(Events).on('getchecklist', this.catchUp);
    onReopening(this.catchUp);
    void this.begin(step);
  }

  /** Each pull asks for more than there are, also after one that failed. */
  protected readonly doRefresh = () =>
    this.begin(step + Math.max(this.list.rows().length, this.list.failed() ? this.size : 0));

  protected tabclick(detailData: AttendanceRecord) {
    return this.navigation.push('AttendanceVoidUpdatePage', { data: detailData.outsyskey ? 'Out' : 'In', detailData });
  }

  private readonly catchUp = () => this.begin(step, this.list.catchUp);

  private async begin(size: number, ask = this.list.reload): Promise<void> {
    if (!this.user.attID) return;
    this.size = size;
    await ask();
  }

  /** What was corrected may stand far down, so a list that begins again has at least the records that it had. */
  private async getcheckindata(page: number, callSite?: CallSite): Promise<Page<AttendanceRecord> | undefined> {
    const held = this.list.rows().length;
    const [start, size] = page === 0 ? [1, Math.max(this.size, held)] : [held + 1, held + step];
    const { operation, fields, reply } = recordsOf(this.user.empSK, start, size);
    const answer = await this.server.readRows(operation, fields, { reply, callSite });
    return answer && { rows: answer.dataList, more: answer.dataList.length > 0 };
  }
}

function rowOf(record: AttendanceRecord) {
  const { In, Out } = sidesOf(record);
  const isOnePlace = !Out.time || (In.name === Out.name && In.type !== unregistered && Out.type !== unregistered);
  return {
    record,
    day: In.day === noDay ? Out.day : In.day,
    places: (isOnePlace ? [In] : [In, Out]).map((side) => ({ name: side.name || unregistered, tone: toneOf(side) })),
    hours: Out.time && Out.name !== incomplete ? record.t5 : '',
  };
}

function toneOf({ type }: Side): string {
  if (type === 'Other' || type === unregistered) return 'unknown';
  if (type === 'Customer Site' || type === 'Events') return 'away';
  return type && 'usual';
}
