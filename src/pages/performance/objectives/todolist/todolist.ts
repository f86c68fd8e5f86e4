import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { ChoiceList } from '@/components/forms/choice-list';
import { DateField } from '@/components/forms/date-field';
import { isFramed } from '@/components/frame/screen-frame';
import { TitleBar } from '@/components/frame/title-bar';
import { AddButton } from '@/components/lists/add-button';
import { FilterToggle } from '@/components/lists/filter-toggle';
import { ListStatus, noResultFound } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { Refresher } from '@/components/lists/refresher';
import {
  deal,
  dealStatuses,
  inProgress,
  none,
  okrPeriods,
  task,
  taskStatuses,
  types,
  unitName,
} from '@/pages/performance/okr-codes';
import { itemsOf } from '@/pages/performance/own-items';
import { Events } from '@/providers/events';
import { growingList } from '@/providers/lists/growing-list';
import { serverList } from '@/providers/lists/server-list';
import { Navigation, type ScreenParams } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { onReopening } from '@/providers/screens/reopening';
import { texts } from '@/providers/texts/language';
import { endFrom, formDay, formToday, recordDay } from '@/providers/texts/time-texts';
import type { OkrItem, OKRPeriod } from '@/records/performance/okr';
import { ToDoList } from './to-do-list';

/** A period's key, 0 for days of the user's own, with the first and the last day as "yyyy-MM-dd". */
interface Span {
  period: number;
  start: string;
  end: string;
}

const all = { name: 'All', data: 0 };
const allDays: Span = { period: none.data, start: '', end: '' };

/** "Tasks": the user's objectives, key results, KPIs, tasks or deals, by status and period. */
@Component({
  selector: 'page-todolist',
  templateUrl: './todolist.html',
  styleUrl: './todolist.css',
  providers: [ToDoList],
  imports: [
    AddButton,
    ChoiceList,
    DateField,
    FilterToggle,
    IonButtons,
    IonContent,
    IonItem,
    IonLabel,
    IonList,
    ListStatus,
    LoadMore,
    Refresher,
    TitleBar,
  ],
})
export class TodolistPage {
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);

  /** The user's to-do entries, for which the screen has no control. */
  readonly toDoList = inject(ToDoList);

  protected readonly isFramed = isFramed();
  protected readonly unitName = unitName;
  protected readonly endFrom = endFrom;
  protected readonly textData = texts({ none: noResultFound, period: ['Period', 'ကာလ'] });
  protected readonly choices = { types, task: [all, ...taskStatuses], deal: dealStatuses, other: [all] };

  protected readonly type = signal(task);
  protected readonly isTask = computed(() => this.type() === task);
  protected readonly isDeal = computed(() => this.type() === deal);
  protected readonly taskStatus = signal(all.data);
  protected readonly dealStatus = signal(inProgress);
  protected readonly showsPeriod = signal(false);

  /** Counts entries and refreshes: each reads the items and the periods again. */
  private readonly loads = signal(0);
  protected readonly doRefresh = () => this.loads.update((count) => count + 1);

  protected readonly periods = okrPeriods(() => this.loads() > 0);
  /** What the period panel shows: nothing, while the list holds all days. */
  protected readonly span = signal(allDays);
  /** The days that are asked for: all of them, until the user chooses some. */
  private readonly range = signal({ fromdate: '', todate: '' });

  protected readonly items = serverList(() => {
    if (this.loads() === 0) return undefined;
    // The types without statuses go with that of the deals.
    const n7 = this.isTask() ? this.taskStatus() : this.dealStatus();
    return { ...itemsOf(this.type(), n7, this.range()), callSite: 379 };
  });
  protected readonly drawn = growingList(this.items.rows);

  constructor() {
    onReopening(this.items.catchUp, { asksAtEntry: () => true });
    // Rows that answer an earlier choice must not pass for those of this one.
    effect(() => {
      void [this.type(), this.taskStatus(), this.dealStatus(), this.range()];
      untracked(this.items.clear);
    });
    inject(Events).on('okrchange', this.doRefresh);
  }

  ionViewWillEnter() {
    this.doRefresh();
  }

  protected onPeriodChange(key: number) {
    const period = this.periods.rows().find(({ syskey }) => syskey === key);
    this.choose(period ? spanOf(period) : { period: none.data });
  }

  protected choose(change: Partial<Span>) {
    const { period, start, end } = { ...this.span(), ...change };
    if (!start && !end) return;
    const today = formToday();
    // Beside the first day that is chosen the other one is today, or the same where today would be out of order.
    const span = { period, start: start || (end < today ? end : today), end: end || endFrom(start, today) };
    this.span.set(span);
    if (span.start > span.end) void this.overlays.toast('Start Date must be earlier than End Date!');
    else this.range.set({ fromdate: recordDay(span.start), todate: recordDay(span.end) });
  }

  protected gotoOkr(data: OkrItem) {
    return this.open({ data });
  }

  protected addnew() {
    return this.open({ type: this.type() });
  }

  /** A list that is narrowed to others turns to what was made or changed. */
  private async open(item: ScreenParams<'OkrPage'>) {
    const saved = await this.navigation.ask('OkrPage', item);
    if (!saved) return;
    const { status, first, last } = saved;
    if (this.isDeal()) this.dealStatus.set(status);
    else if (this.taskStatus() !== status) this.taskStatus.set(all.data);
    const { fromdate, todate } = this.range();
    if (!fromdate || (first && last && first <= todate && last >= fromdate)) return;
    this.span.set(allDays);
    this.range.set({ fromdate: '', todate: '' });
  }
}

function spanOf({ syskey, t2, t3 }: Omit<OKRPeriod, 't1'>): Span {
  return { period: syskey, start: formDay(t2), end: formDay(t3) };
}
