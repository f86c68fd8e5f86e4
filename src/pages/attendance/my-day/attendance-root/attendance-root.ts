import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { ListStatus } from '@/components/lists/list-status';
import { NoData } from '@/components/lists/no-data';
import { Refresher } from '@/components/lists/refresher';
import { noDay, type Side, sidesOf } from '@/pages/attendance/my-day/record-sides';
import { Events } from '@/providers/events';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { Navigation } from '@/providers/screens/navigation';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { type AttendanceRecord, attendanceRecord } from '@/records/attendance/attendance';
import { incomplete, unregistered } from '@/records/attendance/place-text';

/** How many records are asked for at first, and how many more with each pull. */
const step = 30;

/** The user's own times in and out, a row for each record. */
@Component({
  selector: 'page-attendance-root',
  imports: [IonContent, IonItem, IonLabel, IonList, ListStatus, NoData, Refresher],
  templateUrl: './attendance-root.html',
  styleUrl: './attendance-root.css',
})
export class AttendanceRootPage {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  protected readonly user = inject(Session).user()!;

  private readonly size = signal(step);
  protected readonly list = serverList(() => (this.user.attID ? this.question(1, this.size()) : undefined));
  private readonly records = linkedSignal(this.list.rows);
  protected readonly rows = computed(() => this.records().map(rowOf));

  constructor() {
    inject(Events).on('getchecklist', () => this.read(step));
  }

  protected readonly doRefresh = () => this.read(step + (this.list.failed() ? this.size() : this.rows().length));

  /** Adds the next records to those that show. No control asks for them. */
  async doInfinite(): Promise<void> {
    const held = this.records();
    const { operation, fields, ...asking } = this.question(held.length + 1, held.length + step);
    const further = await this.server.read(operation, fields, asking);
    if (further && held === this.records()) this.records.set([...held, ...further.rows]);
  }

  protected tabclick(detailData: AttendanceRecord) {
    return this.navigation.push('AttendanceVoidUpdatePage', { data: detailData.outsyskey ? 'Out' : 'In', detailData });
  }

  /** Asks for the records from one number to another, counted from 1. */
  private question(start: number, size: number) {
    const fields = { t1: this.user.empSK, t2: 'att', start, size };
    return {
      operation: 'serviceAttendance/readInOut',
      fields,
      reply: rowsIn('dataList', attendanceRecord),
      callSite: 26,
    };
  }

  private read(size: number) {
    this.size.set(size);
    this.list.reload();
  }
}

function rowOf(record: AttendanceRecord) {
  const { In, Out } = sidesOf(record);
  const isOnePlace = !Out.time || (In.name === Out.name && In.type !== unregistered && Out.type !== unregistered);
  return {
    record,
    day: In.day === noDay ? Out.day : In.day,
    places: (isOnePlace ? [In] : [In, Out]).map((side) => ({ name: side.name, tone: toneOf(side) })),
    hours: Out.time && Out.name !== incomplete ? record.t5 : '',
  };
}

function toneOf({ type }: Side): string {
  if (type === 'Other' || type === unregistered) return 'unknown';
  if (type === 'Customer Site' || type === 'Events') return 'away';
  return type && 'usual';
}
