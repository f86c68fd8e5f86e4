import { Component, computed, effect, inject, input, untracked } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemDivider } from '@ionic/angular/ion-item-divider';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { locationOutline, personOutline, timerOutline } from 'ionicons/icons';
import { ListStatus, noResultFound } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { DayRecords, getGroupData, verdicts } from '@/pages/group-tracking/reports/day-records';
import { growingList } from '@/providers/lists/growing-list';
import { PagedList } from '@/providers/lists/paged-list';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import type { CallSite } from '@/providers/servers/request-server';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import type { ChatChannel } from '@/records/chat/chat';
import type { GroupCheckIn, ReportDay } from '@/records/chat/group-tracking';

const pageSize = 30;

/** The check-ins of a group on one day, by member: all of them, or those of one verdict. */
@Component({
  selector: 'app-day-tab',
  templateUrl: './day-tab.html',
  styleUrl: './day-tab.css',
  imports: [IonContent, IonIcon, IonItem, IonItemDivider, IonLabel, IonList, ListStatus, LoadMore, Spoken],
})
export class DayTab {
  private readonly navigation = inject(Navigation);
  private readonly records = inject(DayRecords);

  readonly report = input.required<ReportDay>();
  readonly chatData = input.required<ChatChannel>();
  readonly verdict = input.required<keyof typeof verdicts>();
  readonly callSite = input.required<number>();

  protected readonly icons = { locationOutline, personOutline, timerOutline };
  protected readonly textData = texts({ none: noResultFound });

  protected readonly list = new PagedList((page, callSite) => this.getreport(page, callSite), {
    callSite: this.callSite,
  });
  /** Each with all of their check-ins: who is drawn must not depend on how many rows are. */
  private readonly members = computed(() => getGroupData(this.list.rows()));
  protected readonly drawn = growingList(this.members, { pages: () => this.list });

  constructor() {
    onReopening(this.list.catchUp);
    effect(() => {
      this.report();
      this.chatData();
      void untracked(this.list.reload);
    });
  }

  /** The verdict that a row shows with; without one it shows no name of a place. */
  protected verdictOf({ t16 }: GroupCheckIn) {
    const shown = this.verdict();
    return shown === 'all' ? (['valid', 'invalid'] as const).find((verdict) => verdict === t16) : shown;
  }

  protected showMap({ n9: lat, n10: lng }: GroupCheckIn) {
    return this.navigation.push('ShowmapPage', { data: { lat, lng } });
  }

  private async getreport(page: number, callSite?: CallSite) {
    const size = (page + 1) * pageSize;
    const which = { n9: verdicts[this.verdict()], start: 1, size };
    const reply = await this.records.read(this.chatData(), this.report(), which, { callSite });
    return reply && { rows: reply.datalist, more: reply.totalCount > size, replaces: true };
  }
}
