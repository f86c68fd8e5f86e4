import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonNote } from '@ionic/angular/ion-note';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { NoData } from '@/components/lists/no-data';
import { TitleBar } from '@/components/frame/title-bar';
import { everyLeave, isWithoutPay } from '@/pages/leave/leave-kind';
import { Events } from '@/providers/events';
import { texts } from '@/providers/texts/language';
import { Navigation } from '@/providers/screens/navigation';
import { serverList } from '@/providers/lists/server-list';
import { Session } from '@/providers/session/session';
import type { LeaveBalance, LeaveRow, LeaveStatusCount } from '@/records/leave';
import { statusCode, statusNames } from '@/records/request';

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
      padding: 0;
      color: var(--app-text);
      font-size: var(--app-text-m);
    }

    h2 {
      margin: var(--app-space-xl) var(--app-space-l) 0;
      font-size: var(--app-text-m);
    }
  `,
})
export class LeaveFigures {
  protected readonly navigation = inject(Navigation);
  private readonly user = inject(Session).user()!;

  /** The employee's key, and their name where the title says whose figures these are. */
  readonly otherempsk = input.required<number>();
  readonly othername = input<string>();
  /** True for the applicant of a request that the user decides on. */
  readonly isApplicant = input(false, { transform: booleanAttribute });

  protected readonly textData = texts({
    title: ['Leave Summary', 'ခွင့်စာရင်း'],
    none: ['No Result Found', 'ဒေတာမရှိပါ'],
  });

  protected readonly balances = serverList<LeaveBalance>(() => ({
    operation: 'serviceSummary/getleavesummary',
    fields: { n1: this.otherempsk() },
    list: 'arraylist',
    callSite: this.isApplicant() ? 163 : 164,
    storeKey: this.otherempsk() === this.user.empSK ? 'leavesummarydata' : undefined,
  }));
  private readonly absences = this.listOf('serviceAttendance/getAbsenceList', 'mNewAttendanceList', 166);
  private readonly lates = this.listOf('serviceAttendance/getAbsenceLateList', 'mNewAttendanceList', 167);
  private readonly counts = this.listOf<LeaveStatusCount>('serviceSummary/leavetakenCountByStatus', 'arraylist', 165);
  private readonly requests = serverList<LeaveRow>(() =>
    this.isApplicant() ? undefined : { ...everyLeave, callSite: undefined },
  );
  private readonly lists = [this.balances, this.absences, this.lates, this.counts, this.requests];

  protected readonly isLoading = computed(() => this.lists.some((list) => list.isLoading()));
  protected readonly leaveTypes = computed(() =>
    (this.balances.records() ?? []).map((leaveData) => ({ leaveData, figure: this.figure(leaveData) })),
  );
  protected readonly withoutPay = computed(
    () => this.requests.records()?.filter((leave) => isWithoutPay(leave) && leave.empSK === this.otherempsk()).length,
  );
  protected readonly attendance = computed(() => [
    { label: 'Absence', days: this.absences.records()?.length, status: 'Absent' },
    {
      label: 'Late Absence/Early Out',
      days: this.lates.records()?.length && this.lates.reply()['totallate'],
      status: 'Late',
    },
  ]);
  protected readonly statuses = computed(() =>
    (['submitted', 'approved', 'rejected'] as const).flatMap((status) => {
      const leaveType = String(statusCode(status));
      const count = this.counts.records()?.find(({ t3 }) => t3 === leaveType);
      return count ? [{ leaveType, name: statusNames[status], count: Number(count.t2), days: count.t5 }] : [];
    }),
  );
  protected readonly totalCount = computed(() => this.statuses().reduce((total, { count }) => total + count, 0));

  protected readonly reload = () => this.lists.forEach((list) => list.reload());

  constructor() {
    inject(Events).on('getleavelist', this.reload);
  }

  private listOf<R extends object>(operation: string, list: string, callSite: number) {
    return serverList<R>(() => ({ operation, list, callSite, fields: { n1: this.otherempsk() } }));
  }

  /** The days used of those that the employee has; empty where the server's figures make no sense. */
  private figure({ t2, t3, t4, t5 }: LeaveBalance): string {
    const total = Number(t2) + Number(t3) + (this.isApplicant() ? -1 : 1) * Number(t4);
    const least = this.isApplicant() ? -Infinity : 0;
    return total >= least ? `${t5} / ${total.toFixed(1)} ${total > 0 ? 'days' : 'day'}` : '';
  }
}
