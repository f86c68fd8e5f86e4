import { Component, computed, inject, input } from '@angular/core';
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
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { PagedList } from '@/providers/lists/paged-list';
import { Navigation } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import type { GroupCheckIn } from '@/records/chat/group-tracking';

const pageSize = 30;

/** The check-ins of the day that was opened last, by member: all of them, or those of one verdict. */
@Component({
  selector: 'app-day-tab',
  templateUrl: './day-tab.html',
  styleUrl: './day-tab.css',
  imports: [IonContent, IonIcon, IonItem, IonItemDivider, IonLabel, IonList, ListStatus, LoadMore, Spoken],
})
export class DayTab {
  private readonly navigation = inject(Navigation);
  private readonly records = inject(DayRecords);
  private readonly store = inject(KeyValueStore);

  readonly verdict = input.required<keyof typeof verdicts>();
  readonly callSite = input.required<number>();

  protected readonly icons = { locationOutline, personOutline, timerOutline };
  protected readonly textData = texts({ none: noResultFound });

  private readonly opened = Promise.all([this.store.get('chatData'), this.store.get('report')]);
  protected readonly list = new PagedList((page) => this.getreport(page));
  protected readonly members = computed(() => getGroupData(this.list.drawn.rows()));

  constructor() {
    void this.list.reload();
  }

  /** The verdict that a row shows with; without one it shows no name of a place. */
  protected verdictOf({ t16 }: GroupCheckIn) {
    const shown = this.verdict();
    return shown === 'all' ? (['valid', 'invalid'] as const).find((verdict) => verdict === t16) : shown;
  }

  protected showMap({ n9: lat, n10: lng }: GroupCheckIn) {
    return this.navigation.push('ShowmapPage', { data: { lat, lng } });
  }

  private async getreport(page: number) {
    const [group, day] = await this.opened;
    const size = (page + 1) * pageSize;
    const which = { n9: verdicts[this.verdict()], start: 1, size };
    const reply = group && day && (await this.records.read(group, day, which, this.callSite()));
    return reply && { rows: reply.datalist, more: reply.totalCount > size, replaces: true };
  }
}
