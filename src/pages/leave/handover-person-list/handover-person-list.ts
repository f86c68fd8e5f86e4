import { Component, computed, inject, input, signal } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ListStatus } from '@/components/lists/list-status';
import { LoadMore } from '@/components/lists/load-more';
import { PersonRow } from '@/components/people/person-row';
import { texts } from '@/providers/texts/language';
import { growingList } from '@/providers/lists/growing-list';
import { closer } from '@/providers/screens/navigation';
import { type ListQuestion, rowsIn, serverList } from '@/providers/lists/server-list';
import { Session } from '@/providers/session/session';
import { type HandoverPerson, handoverPerson } from '@/records/leave';

/** The least number of characters that are searched for. */
const leastText = 4;

/** Picks the colleague who takes over during a leave. */
@Component({
  selector: 'page-handover-person-list',
  templateUrl: './handover-person-list.html',
  imports: [
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonRadio,
    IonRadioGroup,
    IonSearchbar,
    IonToolbar,
    ListStatus,
    LoadMore,
    PersonRow,
  ],
})
export class HandoverPersonListPage {
  readonly close = closer<HandoverPerson>();
  private readonly user = inject(Session).user()!;

  /** The choice so far: employee id, "-" and name. */
  readonly data = input('-');
  /** The applicant's employee key. */
  readonly otherSyskey = input.required<number>();

  protected readonly textData = texts({ none: ['No data found!', 'အချက်အလက်မရှိပါ။'] });
  protected readonly searchText = signal('');

  /** A number is searched for by the server, a name among the colleagues that are here. */
  private readonly number = computed(() => {
    const text = this.searchText();
    return text.length >= leastText && Number(text) ? text : undefined;
  });
  private readonly colleagues = serverList(() => this.question({ n1: this.otherSyskey() }));
  private readonly found = serverList(() => {
    const searchString = this.number();
    return searchString ? this.question({ n1: this.user.empSK, searchString }) : undefined;
  });

  protected readonly list = computed(() => (this.number() ? this.found : this.colleagues));
  protected readonly persons = computed(() => {
    if (this.number()) return this.found.rows();
    const name = this.searchText().trim().toLowerCase();
    const everybody = this.colleagues.rows();
    return this.searchText().length < leastText
      ? everybody
      : everybody.filter(({ fullname }) => fullname.toLowerCase().includes(name));
  });
  protected readonly drawn = growingList(this.persons);

  protected readonly chosen = computed(
    () => this.persons().find(({ empID }) => this.data().startsWith(`${empID}-`))?.empsyskey,
  );

  protected getHandoverPerson(person: HandoverPerson) {
    return this.close(person);
  }

  private question(fields: object): ListQuestion<HandoverPerson> {
    return {
      operation: 'serviceEmployee/getEmployeeListForHandOverLeave',
      fields: { empsyskey: this.user.empSK, ...fields },
      reply: rowsIn('dataList', handoverPerson),
      callSite: 306,
    };
  }
}
