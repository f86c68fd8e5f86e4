import { Component, computed, inject, input } from '@angular/core';
import { TitleBar } from '@/components/frame/title-bar';
import { categories } from '@/pages/summaries/categories';
import { CountBoard, type TileGroup } from '@/pages/summaries/count-board';
import { counted, serverDay, summaryRows } from '@/pages/summaries/summary-rows';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { type OfficerCounts, officerCounts } from '@/records/attendance/summaries';
import { anything, list, reader, record } from '@/records/reader';

/** The counts are the first row of their reply. */
const firstRow = (reply: unknown) => record({ rosummary: list(anything) })(reply).rosummary[0];
const hasCounts = (reply: unknown) => counted(officerCounts).fits(firstRow(reply));
const countsReply = reader((reply) => officerCounts(firstRow(reply)), hasCounts, hasCounts);

/** Today's attendance in counts, of those who report to one officer. */
@Component({
  selector: 'page-check-summary-ro',
  imports: [CountBoard, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" />
    <app-count-board
      [counts]="answer"
      [day]="day()"
      [total]="counts().t8"
      [groups]="groups()"
      [doRefresh]="doRefresh"
    />
  `,
})
export class CheckSummaryRoPage {
  private readonly navigation = inject(Navigation);
  private readonly user = inject(Session).user();

  /** The officer's key. */
  readonly empsk = input.required<number>();

  protected readonly textData = texts({ title: ['Time In Summary', 'အလုပ်ဝင် အကျဉ်းချုပ်'] });
  private readonly serverDay = serverDay(52);

  protected readonly answer = summaryRows(() => ({
    operation: 'serviceAttendance/getRoSummary',
    fields: () => ({ empSK: this.empsk(), start: 0, size: 0, n1: 0 }),
    reply: countsReply,
    rows: (counts) => [counts],
    callSite: 53,
    storeKey: this.empsk() === this.user?.empSK ? 'roSummary' : undefined,
    day: this.serverDay,
  }));
  protected readonly counts = computed((): OfficerCounts => this.answer.rows()[0] ?? {});
  protected readonly day = computed(() => this.counts().day || this.serverDay.value());

  protected readonly groups = computed((): TileGroup[] => {
    const tiles = categories.flatMap(({ officer, paramNo, ...looks }) => {
      const open = () => this.navigation.push('SummaryDetailRoPage', { empsk: this.empsk(), paramNo });
      return officer ? { ...looks, ...officer, count: this.counts()[officer.count], open } : [];
    });
    return [{ tiles }];
  });

  protected readonly doRefresh = () => {
    this.serverDay.reload();
    return this.answer.reload();
  };
}
