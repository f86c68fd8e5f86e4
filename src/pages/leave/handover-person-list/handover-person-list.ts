import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { BusySpinner } from '@/components/busy-spinner';
import { LoadMore } from '@/components/load-more';
import { NoData } from '@/components/no-data';
import { texts } from '@/providers/language';
import { longList } from '@/providers/long-list';
import { Navigation } from '@/providers/navigation';
import { Session } from '@/providers/session';
import { TenantServer } from '@/providers/tenant-server';
import type { HandoverPerson } from '@/records/leave';

/** The least number of characters that are searched for. */
const leastText = 4;

/** Picks the colleague who takes over during a leave. */
@Component({
  selector: 'page-handover-person-list',
  templateUrl: './handover-person-list.html',
  imports: [
    BusySpinner,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonLabel,
    IonList,
    IonRadio,
    IonRadioGroup,
    IonSearchbar,
    IonToolbar,
    LoadMore,
    NoData,
  ],
})
export class HandoverPersonListPage {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** The choice so far: employee id, "-" and name. */
  readonly data = input('-');
  /** The applicant's employee key. */
  readonly otherSyskey = input.required<number>();
  declare readonly handsBack: HandoverPerson;

  protected readonly textData = texts({ none: ['No data found!', 'အချက်အလက်မရှိပါ။'] });
  protected readonly searchText = signal('');

  /** A number is searched for by the server, a name among the colleagues that are here. */
  private readonly number = computed(() => {
    const text = this.searchText();
    return text.length >= leastText && Number(text) ? text : undefined;
  });
  private readonly colleagues = resource({
    params: () => ({ n1: this.otherSyskey() }),
    loader: ({ params }) => this.getHandoverPersonList(params),
  });
  private readonly found = resource({
    params: () => this.number(),
    loader: ({ params: searchString }) => this.getHandoverPersonList({ n1: this.session.user()?.empSK, searchString }),
  });

  protected readonly isLoading = computed(() => this.colleagues.isLoading() || this.found.isLoading());
  protected readonly persons = computed(() => {
    if (this.number()) return this.found.value();
    const name = this.searchText().trim().toLowerCase();
    const everybody = this.colleagues.value();
    return this.searchText().length < leastText
      ? everybody
      : everybody?.filter(({ fullname }) => fullname.toLowerCase().includes(name));
  });
  protected readonly drawn = longList(computed(() => this.persons() ?? []));

  protected readonly chosen = computed(
    () => this.persons()?.find(({ empID }) => this.data().startsWith(`${empID}-`))?.empsyskey,
  );

  protected getHandoverPerson(person: HandoverPerson) {
    return this.navigation.close(this, person);
  }

  /** Nobody for an answer without a list, and nothing at all without an answer. */
  private async getHandoverPersonList(fields: object): Promise<HandoverPerson[] | undefined> {
    const reply = await this.server.read<{ dataList?: HandoverPerson[] | '' }>(
      'serviceEmployee/getEmployeeListForHandOverLeave',
      { empsyskey: this.session.user()?.empSK, ...fields },
      { callSite: 306 },
    );
    return reply && (reply.dataList || []);
  }
}
