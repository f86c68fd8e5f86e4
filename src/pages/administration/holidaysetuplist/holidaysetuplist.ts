import { Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { Refresher } from '@/components/lists/refresher';
import { ReversePipe } from '@/components/lists/reverse-pipe';
import { SearchField } from '@/components/lists/search-field';
import { growingList } from '@/providers/lists/growing-list';
import { matching } from '@/providers/lists/matching';
import { Events } from '@/providers/events';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { onReopening } from '@/providers/screens/reopening';
import { texts } from '@/providers/texts/language';
import { shownDay } from '@/providers/texts/time-texts';
import { Today } from '@/providers/today';
import { holidayEntry } from '@/records/administration/holiday';

const lastFirst = new ReversePipe();

/** The tenant's holidays, the last one first. */
@Component({
  selector: 'page-holidaysetuplist',
  templateUrl: './holidaysetuplist.html',
  styleUrl: '../table.css',
  styles: `
    th:first-child {
      width: 33%;
    }

    /* The low line between the two is lifted to the middle of its row. */
    [aria-hidden] {
      width: 8%;
      padding-bottom: 1.25rem;
      color: var(--app-muted);
    }
  `,
  imports: [IonContent, ListStatus, LoadMore, Refresher, SearchField, TitleBar],
})
export class HolidaysetuplistPage {
  private readonly today = inject(Today).day;

  protected readonly textData = texts({ title: ['Holiday', 'ပိတ်ရက်များ'] });

  protected readonly list = serverList(() => ({
    operation: 'serviceHoliday/getHolidayList',
    reply: rowsIn('dataList', holidayEntry),
    callSite: 127,
    quietOffline: false,
    storeKey: 'holidaylistdata',
  }));
  private readonly searching = signal('');

  protected readonly holidays = growingList(
    computed(() => {
      const all = this.list.rows().map(({ t1, t2 }) => ({ day: shownDay(t1), name: t2, isToday: t1 === this.today() }));
      return lastFirst.transform(matching(all, this.searching(), ({ day, name }) => [day, name]))!;
    }),
    { question: this.searching },
  );

  constructor() {
    onReopening(this.list.catchUp);
    inject(Events).on('holidaysetuplist', this.list.reload);
  }

  protected getItems(typed: string) {
    this.searching.set(typed);
    if (!typed.trim()) this.list.reload();
  }
}
