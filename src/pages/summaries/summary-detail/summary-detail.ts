import { Component, computed, inject, input, signal, viewChild } from '@angular/core';
import { addDays, differenceInCalendarDays, parseISO } from 'date-fns';
import { TitleBar } from '@/components/frame/title-bar';
import { SearchField } from '@/components/lists/search-field';
import { type Category, categoryOf, untitled } from '@/pages/summaries/categories';
import { type ListedPerson, PeopleList } from '@/pages/summaries/people-list';
import { summaryRows } from '@/pages/summaries/summary-rows';
import { Language } from '@/providers/texts/language';
import { recordDayOf } from '@/providers/texts/time-texts';
import { Today } from '@/providers/today';
import { type SummaryList, type SummaryListRow, summaryList } from '@/records/attendance/summaries';
import { having } from '@/records/reader';

const pageSize = 30;
const reply = having(summaryList, ({ dataList, m_totalCount }) => !!dataList || m_totalCount === 0);

/** The employees behind one count of the administrator's summary. */
@Component({
  selector: 'page-summary-detail',
  imports: [PeopleList, SearchField, TitleBar],
  template: `
    <app-title-bar [text]="title()" [subtitle]="orgname()" />
    <app-search-field placeholder="Search" [value]="typed()" (typed)="getItems($event)" (submitted)="people.reload()" />
    @if (category()) {
      <app-people-list [people]="people" [saysEnd]="hasPages()" [doRefresh]="doRefresh" />
    }
  `,
})
export class SummaryDetailPage {
  private readonly language = inject(Language);

  /** The number of the category. */
  readonly paramNo = input.required<number>();
  /** The day of the summary, as the server wrote it. */
  readonly paramObjpass = input<{ fromdate?: string }>({});
  /** The key and the name of the organisation; 0 stands for all. */
  readonly orgsys = input(0);
  readonly orgname = input<string>();

  protected readonly category = computed(() => categoryOf(this.paramNo()));
  protected readonly title = computed(() => this.language.text(this.category()?.label ?? untitled));
  /** The summary was today's, and so is what the list is asked for on a later day. */
  private readonly today = inject(Today).day;
  private readonly openedOn = this.today();
  private readonly day = computed(() => {
    const { fromdate } = this.paramObjpass();
    const passed = differenceInCalendarDays(parseISO(this.today()), parseISO(this.openedOn));
    if (!fromdate || passed === 0) return fromdate;
    return recordDayOf(addDays(parseISO(fromdate.slice(0, 8)), passed)) + fromdate.slice(8);
  });
  private readonly field = viewChild.required(SearchField);
  protected readonly typed = signal('');

  protected readonly people = summaryRows<SummaryList, ListedPerson>(() => {
    const [asking, searchVal] = [this.category()?.admin, this.typed()];
    return (
      asking && {
        ...asking,
        fields: (page) => ({ orgsyskey: this.orgsys(), searchVal, ...this.pageFields(asking, page) }),
        reply,
        rows: ({ dataList = [], m_totalCount }) => (m_totalCount === 0 ? [] : dataList.map(listed)),
        hasMore: ({ m_totalCount = 0 }, page) => (page + 1) * pageSize < m_totalCount,
        storeKey: searchVal || this.orgsys() ? undefined : asking.storeKey,
      }
    );
  });
  protected readonly hasPages = computed(() => this.people.rows().length > pageSize);

  /** A pull ends the search. */
  protected readonly doRefresh = () => {
    const isSearched = !!this.typed();
    this.typed.set('');
    return isSearched ? undefined : this.people.reload();
  };

  /** Blanks alone search for nothing, and leave the field. */
  protected getItems(text: string) {
    const isBlank = !text.trim();
    if (isBlank) this.field().clear();
    this.typed.set(isBlank ? '' : text);
  }

  /** Rows count from 1, and `size` is the number of the last one. */
  private pageFields({ paging, isDated, fields }: Category['admin'], page: number): object {
    const [start, end] = [page * pageSize + 1, (page + 1) * pageSize];
    if (paging === 'size') return { start, size: end };
    return { ...(isDated && { fromdate: this.day() }), pager: { start, end }, n1: 1, ...fields };
  }
}

function listed({ t1, t2, t3, t5, t6, t8 }: SummaryListRow): ListedPerson {
  return { name: t2, photo: t8, lines: [t1, t5, t6], note: t3 };
}
