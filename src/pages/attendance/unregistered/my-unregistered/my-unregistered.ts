import { Component, computed, inject, input, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonText } from '@ionic/angular/ion-text';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus, noResultFound } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { listedDay } from '@/pages/attendance/listed-day';
import { unregisteredOf } from '@/pages/attendance/unregistered/unregistered-times';
import { Events } from '@/providers/events';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import type { CallSite } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import type { UnregisteredCheckin } from '@/records/attendance/attendance';
import { splitPlace } from '@/records/attendance/place-text';

const pageLength = 10;
const directions: Partial<Record<number, string>> = { 1: 'In', 2: 'Out' };

/** The times in and out of one employee that were taken at no registered place. */
@Component({
  selector: 'page-my-unregistered',
  imports: [IonContent, IonItem, IonLabel, IonList, IonText, ListStatus, LoadMore, TitleBar],
  templateUrl: './my-unregistered.html',
})
export class MyUnregisteredPage implements OnInit {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user()!;

  /** The employee, whose `syskey` is their employee key; without one it is the user. */
  readonly data = input<{ syskey: number | string }>();
  /** The mode of the team screen that led here. */
  readonly team = input<string>();

  protected readonly textData = texts({
    title: ['Unregistered', 'စာရင်းမသွင်းထားသောနေရာ'],
    none: noResultFound,
  });
  protected readonly list = new PagedList((page, callSite) => this.getunreglist(page, callSite), {
    key: 'syskey',
    callSite: 181,
  });
  protected readonly rows = computed(() =>
    this.list.drawn.rows().map((checkin) => ({
      checkin,
      day: listedDay(checkin.t1),
      places: [checkin.locationin, checkin.locationout].map((text) => splitPlace(text).name).filter(Boolean),
      time: `${checkin.t2} - ${directions[checkin.n3] ?? ''}`,
    })),
  );

  constructor() {
    onReopening(this.list.catchUp);
    inject(Events).on('getunreglist', () => {
      // One of the rows is none of these any more.
      this.list.show([]);
      void this.list.reload();
    });
  }

  ngOnInit() {
    void this.list.reload();
  }

  protected tabclick(data: UnregisteredCheckin) {
    return this.navigation.push('MyUnregisteredDetailPage', { data, team: this.team() });
  }

  private async getunreglist(page: number, callSite?: CallSite): Promise<Page<UnregisteredCheckin> | undefined> {
    const size = (page + 1) * pageLength;
    const employee = this.data()?.syskey ?? this.user.empSK;
    const { operation, fields, reply } = unregisteredOf(employee, size - pageLength + 1, size);
    const answer = await this.server.readRows(operation, fields, { reply, callSite });
    return answer && { rows: answer.dataList, more: answer.dataList.length > 0 && answer.totalCount > size };
  }
}
