import { Component, inject } from '@angular/core';
import { RequestList } from '@/components/requests/request-list';
import { claimKind } from '@/pages/claims-overtime/claim-kind';
import { Navigation } from '@/providers/screens/navigation';

/** The claims of the user and of the team. */
@Component({
  selector: 'page-requestclaim',
  imports: [RequestList],
  template: `<app-request-list [kind]="kind" (gotoDetail)="navigation.push('RequestclaimnewPage', $event)" />`,
})
export class RequestclaimPage {
  protected readonly navigation = inject(Navigation);
  protected readonly kind = claimKind;
}
