import { Component, computed, inject, input } from '@angular/core';
import { TitleBar } from '@/components/frame/title-bar';
import { categoryOf, untitled } from '@/pages/summaries/categories';
import { type ListedPerson, PeopleList } from '@/pages/summaries/people-list';
import { summaryRows } from '@/pages/summaries/summary-rows';
import { Session } from '@/providers/session/session';
import { Language } from '@/providers/texts/language';
import { type SummaryList, type SummaryListRow, summaryList } from '@/records/attendance/summaries';
import { asItCame, having } from '@/records/reader';

/** Servers tell by null, too, that nobody is behind a count. */
const reply = having(summaryList, (answer) => 'rosummary' in asItCame(answer));

/** By the status of a request. */
const badges: Record<number, ListedPerson['badge']> = {
  1: { letter: 'P', meaning: 'submitted', colour: 'var(--app-submitted)', ink: 'black' },
  2: { letter: 'L', meaning: 'approved', colour: 'var(--app-approved)', ink: 'black' },
  3: { letter: 'R', meaning: 'rejected', colour: 'var(--app-rejected)', ink: 'white' },
  4: { letter: 'C', meaning: 'completed', colour: '#56b056', ink: 'black' },
};

/** The people behind one count of an officer's summary. */
@Component({
  selector: 'page-summary-detail-ro',
  imports: [PeopleList, TitleBar],
  template: `
    <app-title-bar [text]="title()" />
    @if (asking()) {
      <app-people-list [people]="people" [doRefresh]="people.reload" />
    }
  `,
})
export class SummaryDetailRoPage {
  private readonly language = inject(Language);
  private readonly user = inject(Session).user();

  /** The number of the category, and the officer's key. */
  readonly paramNo = input.required<number>();
  readonly empsk = input.required<number>();

  protected readonly asking = computed(() => {
    const category = categoryOf(this.paramNo());
    return category?.officer && { label: category.label, ...category.officer };
  });
  protected readonly title = computed(() => this.language.text(this.asking()?.label ?? untitled));

  protected readonly people = summaryRows<SummaryList, ListedPerson>(() => {
    const [asking, empSK] = [this.asking(), this.empsk()];
    return (
      asking && {
        operation: 'serviceAttendance/getRoSummary',
        fields: () => ({ empSK, start: 0, size: 0, n1: asking.n1 }),
        reply,
        rows: ({ rosummary = [] }) => rosummary.map(listed),
        callSite: 355,
        storeKey: empSK === this.user?.empSK ? asking.storeKey : undefined,
      }
    );
  });
}

function listed({ t1, t2, t3, t4, t8, n5 }: SummaryListRow): ListedPerson {
  return { name: t2, photo: t8, lines: [t1, t3, t4], badge: badges[n5] };
}
