import { Component, inject } from '@angular/core';
import { type Opened, RequestList } from '@/components/requests/request-list';
import { correctionKind } from '@/pages/attendance/corrections/correction-kind';
import { Navigation } from '@/providers/screens/navigation';
import type { AttApproval } from '@/records/requests/correction';

/** The requests of the user and of the team to correct their attendance, one type at a time. */
@Component({
  selector: 'page-unreg-and-incomp-list',
  imports: [RequestList],
  template: '<app-request-list [kind]="kind" (gotoDetail)="gotoDetail($event)" />',
})
export class UnregAndIncompListPage {
  private readonly navigation = inject(Navigation);

  protected readonly kind = correctionKind;

  protected gotoDetail({ data, type }: Opened<AttApproval>) {
    return this.navigation.push('UnregandincompdetailPage', { data, type });
  }
}
