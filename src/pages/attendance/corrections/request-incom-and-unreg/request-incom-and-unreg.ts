import { Component, inject, signal, viewChild } from '@angular/core';
import { ChoiceList } from '@/components/forms/choice-list';
import { filterLabels } from '@/components/requests/filter-labels';
import { memberChoices } from '@/components/requests/request-list';
import { pickers, typeChoices } from '@/pages/attendance/corrections/correction-kind';
import { RecordList } from '@/pages/attendance/corrections/record-list';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';

/** The records of either type that a correction can be asked for. A row leads to the picker of its type. */
@Component({
  selector: 'page-request-incom-and-unreg',
  imports: [ChoiceList, RecordList],
  template: `
    <app-record-list
      heading="Unregister and Incomplete List"
      [type]="type()"
      [needsOwn]="member() === 'own'"
      (tapped)="gotoDetail()"
    >
      <div class="halves">
        <app-choice-list [label]="labels().whose" [entries]="members" [(value)]="member" [disabled]="!user.ro" />
        <app-choice-list
          [label]="labels().type"
          [entries]="types"
          [(value)]="type"
          (valueChange)="list().typeChange()"
        />
      </div>
    </app-record-list>
  `,
})
export class RequestIncomAndUnregPage {
  private readonly navigation = inject(Navigation);
  protected readonly user = inject(Session).user()!;

  protected readonly list = viewChild.required(RecordList);
  protected readonly labels = texts(filterLabels);
  protected readonly members = memberChoices;
  protected readonly types = [{ name: 'All', data: 2 }, ...typeChoices];
  protected readonly member = signal<'own' | 'team'>('own');
  protected readonly type = signal(0);

  private wasLeft = false;

  ionViewWillEnter() {
    if (this.wasLeft) this.list().beginAgain();
  }

  ionViewWillLeave() {
    this.wasLeft = true;
  }

  protected async gotoDetail() {
    const picker = pickers.at(this.type());
    if (picker) await this.navigation.push(picker);
  }
}
