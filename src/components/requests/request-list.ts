import {
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  linkedSignal,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { fromEvent, skipUntil } from 'rxjs';
import { type Choice, ChoiceList, numbered } from '@/components/forms/choice-list';
import { AddButton } from '@/components/lists/add-button';
import { DateRangeBar } from '@/components/lists/date-range-bar';
import { ListHead } from '@/components/lists/list-head';
import { filterLabels } from '@/components/requests/filter-labels';
import { RequestRows } from '@/components/requests/request-rows';
import { chosenDays } from '@/providers/lists/chosen-days';
import { Events } from '@/providers/events';
import { Language, texts } from '@/providers/texts/language';
import type { RequestKind } from '@/providers/requests/request-kind';
import { Requests } from '@/providers/requests/requests';
import { serverList } from '@/providers/lists/server-list';
import { onReopening } from '@/providers/screens/reopening';
import { Session } from '@/providers/session/session';
import { statusNames, type RequestStatus } from '@/records/requests/request';

/** What the user wants opened: a request of the list, or a new one. */
export interface Opened<R> {
  data?: R;
  /** True when the server lets the user decide about the requests of others. */
  mayDecide: boolean;
  /** The type that is listed, where the kind has types. */
  type?: number;
}

/** Whose rows a list can show. */
export const memberChoices: Choice<'own' | 'team'>[] = [
  { name: 'Self', data: 'own' },
  { name: 'Team Members', data: 'team' },
];

/**
 * The screen that lists the requests of one kind: the user's own and, for a reporting officer, the team's. A button
 * that is put inside takes the place of the one for a new request.
 */
@Component({
  selector: 'app-request-list',
  imports: [AddButton, ChoiceList, DateRangeBar, ListHead, RequestRows],
  templateUrl: './request-list.html',
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class RequestList<R extends { syskey: number }> implements OnInit {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly events = inject(Events);
  private readonly language = inject(Language);
  private readonly owner = inject(DestroyRef);
  private readonly requests = inject(Requests);
  protected readonly user = inject(Session).user()!;

  readonly kind = input.required<RequestKind<R>>();
  /** The type that the list begins with, where the kind has types. */
  readonly firstType = input(0);
  readonly gotoDetail = output<Opened<R>>();

  protected readonly title = computed(() => this.language.text(this.kind().title));
  protected readonly labels = texts(filterLabels);
  protected readonly members = memberChoices;
  protected readonly statuses = computed((): Choice<RequestStatus | 'all'>[] => [
    { name: 'All', data: 'all' },
    ...(this.kind().filters?.statuses ?? []).map((data) => ({ name: statusNames[data], data })),
  ]);
  protected readonly types = computed(() => numbered(this.kind().filters?.types ?? []));

  protected readonly isFiltering = signal(false);
  protected readonly member = signal<'own' | 'team'>('own');
  protected readonly status = signal<RequestStatus | 'all'>('all');
  protected readonly type = linkedSignal(this.firstType);
  protected readonly days = chosenDays();

  protected readonly list = serverList(() => {
    const [kind, range, type] = [this.kind(), this.days.range(), this.type()];
    // What is kept is what the screen begins with.
    return { ...kind.search(range, type), storeKey: range || type ? undefined : kind.storeKey };
  });
  protected readonly filter = computed(() => {
    const [kind, status] = [this.kind(), this.status()];
    const ofEverybody = !kind.filters?.members || this.member() === 'team';
    return (record: R) =>
      (ofEverybody || kind.isOwn(record, this.user)) && (status === 'all' || kind.row(record).status === status);
  });

  constructor() {
    onReopening(() => this.catchUp(), { asksAtEntry: () => this.kind().reloadsAtEntry });
  }

  ngOnInit() {
    // What was saved before is among all that it begins with.
    this.requests.takeSaved(this.kind());
    this.events.on(this.kind().reloadEvent, () => this.reload(), this.owner);
    if (this.kind().reloadsAtEntry) this.beginAgainAtReturn();
    // The push of a request opens the inbox over the list.
    else this.events.on('decided', this.list.catchUp, this.owner);
    this.suggestDays();
  }

  protected open(data?: R) {
    const type = this.kind().filters?.types && { type: this.type() };
    this.gotoDetail.emit({ data, mayDecide: !!this.list.says()?.admin, ...type });
  }

  protected typeChange() {
    this.list.clear();
    return this.days.dateChange();
  }

  private reload() {
    const saved = this.requests.takeSaved(this.kind());
    if (saved) this.turnTo(saved);
    if (saved || !this.kind().keepsRange) this.days.range.set(undefined);
    this.list.reload();
  }

  /** What the user has just saved is to be seen, whatever the list was narrowed down to. */
  private turnTo({ type = this.type() }: { type?: number }) {
    if (type !== this.type()) this.list.clear();
    this.type.set(type);
    if (this.status() !== 'submitted') this.status.set('all');
    this.member.set('own');
  }

  /** Others decide on what is listed. */
  private catchUp() {
    this.list.catchUp();
    void this.days.catchUp();
  }

  private suggestDays() {
    if (this.kind().filters?.days) void this.days.suggest();
  }

  private beginAgainAtReturn() {
    const screen = this.element.parentElement!;
    fromEvent(screen, 'ionViewWillEnter')
      .pipe(skipUntil(fromEvent(screen, 'ionViewWillLeave')), takeUntilDestroyed(this.owner))
      .subscribe(() => {
        this.list.reload();
        this.suggestDays();
      });
  }
}
