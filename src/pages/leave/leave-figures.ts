import { booleanAttribute, Component, computed, effect, inject, input, type OnInit, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonNote } from '@ionic/angular/ion-note';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { noResultFound } from '@/components/lists/list-status';
import { NoData } from '@/components/lists/no-data';
import { TitleBar } from '@/components/frame/title-bar';
import { leaveWithoutPay } from '@/pages/leave/leave-kind';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import { texts } from '@/providers/texts/language';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import { type ListReader, rowsIn, type ServerList, serverList } from '@/providers/lists/server-list';
import { Session } from '@/providers/session/session';
import { number, record } from '@/records/reader';
import { type LeaveBalance, leaveBalance, leaveStatusCount } from '@/records/requests/leave';
import { statusCode, statusNames } from '@/records/requests/request';

/** The leave of one employee in figures. Each opens the requests or absences that it counts. */
@Component({
  selector: 'app-leave-figures',
  templateUrl: './leave-figures.html',
  imports: [BusySpinner, IonContent, IonItem, IonLabel, IonList, IonNote, NoData, TitleBar],
  styles: `
    :host {
      display: contents;
    }

    ion-note {
      align-self: center;
      margin: 0;
      margin-inline-start: var(--app-space-s);
      padding: 0;
      color: var(--app-text);
      font-size: var(--app-text-m);
    }

    /* With large letters a figure stands under its name. */
    ion-list {
      container-type: inline-size;
    }

    @container (width < 16rem) {
      ion-item::part(inner) {
        flex-wrap: wrap;
      }

      ion-item::part(container) {
        flex-basis: 100%;
      }

      ion-note {
        margin-inline-start: auto;
      }
    }

    /* Two shades tell the rows apart, in place of lines. */
    .shaded ion-item {
      --background: var(--app-field);
      --inner-border-width: 0;
    }

    .shaded ion-item:nth-child(odd) {
      --background: color-mix(in srgb, var(--app-band) 50%, var(--app-field));
    }

    /* A figure without an arrow stands under those that have one. */
    .plain ion-note {
      margin-inline-end: var(--app-space-xl);
    }
  `,
})
export class LeaveFigures implements OnInit {
  protected readonly navigation = inject(Navigation);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  /** The employee's key, and their name where the title says whose figures these are. */
  readonly otherempsk = input.required<number>();
  readonly othername = input<string>();
  /** True for the applicant of a request that the user decides on. */
  readonly isApplicant = input(false, { transform: booleanAttribute });

  protected readonly textData = texts({
    title: ['Leave Summary', 'ခွင့်စာရင်း'],
    none: noResultFound,
  });

  protected readonly balances = serverList(() => ({
    operation: 'serviceSummary/getleavesummary',
    fields: { n1: this.otherempsk() },
    reply: rowsIn('arraylist', leaveBalance),
    callSite: this.isApplicant() ? 163 : 164,
  }));
  /** Nothing more is asked about an applicant until the balances are there, or words in their place. */
  private readonly goesOn = computed(() => !this.isApplicant() || !!(this.balances.says() || this.balances.refusal()));
  private readonly absences = this.figures(
    'serviceAttendance/getAbsenceList',
    rowsIn('mNewAttendanceList', record({})),
    166,
  );
  private readonly lates = this.figures(
    'serviceAttendance/getAbsenceLateList',
    rowsIn('mNewAttendanceList', record({}), { totallate: number }),
    167,
  );
  private readonly counts = this.figures(
    'serviceSummary/leavetakenCountByStatus',
    rowsIn('arraylist', leaveStatusCount),
    165,
  );
  private readonly unpaid = serverList(() => (this.isApplicant() ? undefined : leaveWithoutPay));
  private readonly lists = [this.balances, this.absences, this.lates, this.counts, this.unpaid];
  /** When the user has last changed a leave. */
  private readonly changedAt = signal(new Date(0));

  private readonly isOwn = computed(() => !this.isApplicant() && this.otherempsk() === this.session.user()?.empSK);
  /** True once the employee is known to have leave, by an answer or by the stored copy: the other days then show too. */
  protected readonly hasLeave = signal(false);

  protected readonly isLoading = computed(() => this.lists.some((list) => list.isLoading()));
  protected readonly leaveTypes = computed(() =>
    this.confirmed(this.balances).map((leaveData) => ({ leaveData, figure: this.figure(leaveData) })),
  );
  protected readonly withoutPay = computed(
    () => this.confirmed(this.unpaid).filter(({ empSK }) => empSK === this.otherempsk()).length,
  );
  protected readonly attendance = computed(() => {
    const lates = this.lates.says();
    return [
      { label: 'Absence', days: this.absences.says() && this.absences.rows().length, status: 'Absent' },
      { label: 'Late Absence/Early Out', days: lates && this.lates.rows().length && lates.totallate, status: 'Late' },
    ];
  });
  protected readonly statuses = computed(() =>
    (['submitted', 'approved', 'rejected'] as const).flatMap((status) => {
      const count = this.confirmed(this.counts).find(({ t3 }) => t3 === statusCode(status));
      return count ? [{ leaveType: String(count.t3), name: statusNames[status], count: count.t2, days: count.t5 }] : [];
    }),
  );
  protected readonly totalCount = computed(() => this.statuses().reduce((total, { count }) => total + count, 0));
  /** An applicant without balances has no result; anybody else only when nothing at all shows. */
  protected readonly isEmpty = computed(() => !this.hasLeave() && (this.isApplicant() || this.statuses().length === 0));

  protected readonly reload = () => this.lists.forEach((list) => list.reload());

  constructor() {
    onReopening(() => this.lists.forEach((list) => list.catchUp()));
    inject(Events).on('getleavelist', () => {
      if (this.isApplicant()) return;
      this.changedAt.set(new Date());
      this.reload();
    });
    effect(() => {
      const balances = this.balances.rows();
      if (balances.length === 0) return;
      this.hasLeave.set(true);
      if (this.isOwn()) void this.store.set('leavesummarydata', balances);
    });
  }

  async ngOnInit() {
    if (this.isOwn() && (await this.store.get('leavesummarydata'))?.length) this.hasLeave.set(true);
  }

  private figures<R, Says>(operation: string, reply: ListReader<R, Says>, callSite: number) {
    return serverList(() =>
      // Without a network the balances say so for all of them.
      this.goesOn()
        ? { operation, fields: { n1: this.otherempsk() }, reply, callSite, quietOffline: true, isLook: true }
        : undefined,
    );
  }

  /** The rows of a list, also after a failure, unless the user has changed a leave since they were asked for. */
  private confirmed<R>(list: ServerList<R>): R[] {
    return !list.failed() || list.asOf()! >= this.changedAt() ? list.rows() : [];
  }

  /** The days used of those that the employee has; empty where the server's figures make no sense. */
  private figure({ t2 = NaN, t3 = NaN, t4 = NaN, t5 }: LeaveBalance): string {
    const total = t2 + t3 + (this.isApplicant() ? -t4 : t4);
    const least = this.isApplicant() ? -Infinity : 0;
    return total >= least ? `${t5 || '-'} / ${oneDecimal(total)} ${total > 0 ? 'days' : 'day'}` : '';
  }
}

/** A half goes up, also where adding up has left it a trace too small: 8.35 is 8.4. */
function oneDecimal(total: number): string {
  return Number(total.toPrecision(12)).toLocaleString('en-US', {
    minimumFractionDigits: 1,
    maximumFractionDigits: 1,
    useGrouping: false,
  });
}
