import { Component, computed, inject, input, signal } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronDown, chevronForward } from 'ionicons/icons';
import { type Choice, ChoiceList } from '@/components/forms/choice-list';
import { TitleBar } from '@/components/frame/title-bar';
import { DateRangeBar } from '@/components/lists/date-range-bar';
import { FilterToggle } from '@/components/lists/filter-toggle';
import { ListStatus } from '@/components/lists/list-status';
import { Refresher } from '@/components/lists/refresher';
import { AppIcon } from '@/components/menus/app-icon';
import { filterLabels } from '@/components/requests/filter-labels';
import { Decider } from '@/pages/approvals/deciding/decider';
import { Events } from '@/providers/events';
import { keepWritten, Saving } from '@/providers/forms/saving';
import { DateRange } from '@/providers/lists/date-range';
import { onReopening } from '@/providers/screens/reopening';
import { Language, texts } from '@/providers/texts/language';
import { formToday, recordDay, shownDay } from '@/providers/texts/time-texts';
import type { RequestStatus } from '@/records/requests/request';
import { GroupRows } from './group-rows';
import { inbox } from './inbox';

/** The approver's inbox: a group for each kind of request, of which one is open at a time. */
@Component({
  selector: 'page-pendingmain',
  imports: [
    AppIcon,
    ChoiceList,
    DateRangeBar,
    FilterToggle,
    GroupRows,
    IonBadge,
    IonCheckbox,
    IonContent,
    IonIcon,
    ListStatus,
    Refresher,
    TitleBar,
  ],
  providers: [Decider, Saving],
  templateUrl: './pendingmain.html',
  styleUrl: './pendingmain.css',
})
export class PendingmainPage {
  private readonly dateRange = inject(DateRange);
  protected readonly decider = inject(Decider);
  protected readonly language = inject(Language);

  /** The key of the menu entry that this screen stands behind. */
  readonly approvalsys = input<number>();

  protected readonly inbox = inbox(this.approvalsys);
  protected readonly icons = { chevronDown, chevronForward };
  protected readonly labels = texts(filterLabels);
  protected readonly statuses: Choice<RequestStatus>[] = [
    { name: 'Submitted', data: 'submitted' },
    { name: 'Approved', data: 'approved' },
    { name: 'Completed', data: 'completed' },
    { name: 'Rejected', data: 'rejected' },
  ];
  /** Says which requests show, or were refused, when they are not all that wait: the filters may be closed. */
  protected readonly subtitle = computed(() => {
    const { status, days } = this.inbox.loaded() ?? { status: this.status(), days: this.inbox.days() };
    const name = this.statuses.slice(1).find(({ data }) => data === status)?.name;
    const span = [...new Set(days && [days.from, days.to])].map(shownDay).join(' - ');
    return [name, span].filter(Boolean).join('\n');
  });

  protected readonly shownGroup = signal<string | undefined>(undefined);
  protected readonly unticked = signal<ReadonlySet<string>>(new Set());
  protected readonly isFiltering = signal(false);
  protected readonly status = signal<RequestStatus>('submitted');
  protected readonly alldata = signal(false);
  protected readonly startDate = signal(formToday());
  protected readonly endDate = signal(this.startDate());

  /** Counts the changes of the days, so that a suggestion never replaces what was chosen after it was asked for. */
  private daysTurn = 0;
  /** The change that brought the last suggestion. */
  private suggestedTurn?: number;

  constructor() {
    keepWritten(() => false);
    void this.suggestDays();
    onReopening(() => this.daysTurn === this.suggestedTurn && this.suggestDays());
    inject(Events).on('approvalpush', () => {
      this.status.set('submitted');
      this.inbox.load('submitted');
    });
  }

  protected toggleGroup(name: string) {
    this.shownGroup.update((shown) => (shown === name ? undefined : name));
  }

  protected onapprovalChange() {
    const [from, to] = [this.startDate(), this.endDate()].map(recordDay);
    this.inbox.load(this.status(), from && to && !this.alldata() ? { from, to } : undefined);
  }

  protected search() {
    this.daysTurn++;
    this.alldata.set(false);
    this.onapprovalChange();
  }

  protected getalldata(ticked: boolean) {
    this.alldata.set(ticked);
    if (ticked) void this.suggestDays();
    else this.setDays('', '');
    this.inbox.load(this.status());
  }

  private async suggestDays() {
    const turn = ++this.daysTurn;
    const days = await this.dateRange.getDateRangeFromServer();
    if (turn !== this.daysTurn) return;
    this.setDays(...days);
    this.suggestedTurn = this.daysTurn;
  }

  private setDays(start: string, end: string) {
    this.daysTurn++;
    this.startDate.set(start);
    this.endDate.set(end);
  }
}
