import { Component, inject, input } from '@angular/core';
import { type Opened, RequestList } from '@/components/requests/request-list';
import { correctionKind } from '@/pages/attendance/corrections/correction-kind';
import { Navigation } from '@/providers/screens/navigation';
import { type AttApproval, correctionTypes } from '@/records/requests/correction';

/** The requests of the user and of the team to correct their attendance, one type at a time. */
@Component({
  selector: 'page-unreg-and-incomp-list',
  imports: [RequestList],
  template: '<app-request-list [kind]="kind" [firstType]="type()" (gotoDetail)="gotoDetail($event)" />',
})
export class UnregAndIncompListPage {
  private readonly navigation = inject(Navigation);

  /** The type that the list begins with. */
  readonly type = input<number>(correctionTypes.incomplete);

  protected readonly kind = correctionKind;

  protected gotoDetail({ data, type }: Opened<AttApproval>) {
    return this.navigation.push('UnregandincompdetailPage', { data, type });
  }
}
