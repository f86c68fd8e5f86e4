import { Component, inject } from '@angular/core';
import { RequestList } from '@/components/requests/request-list';
import { lateArrivalKind } from '@/pages/late-early/kinds';
import { Navigation } from '@/providers/screens/navigation';

/** The late arrivals of the user and of the team. */
@Component({
  selector: 'page-requestlatearrival',
  imports: [RequestList],
  template: `<app-request-list [kind]="kind" (gotoDetail)="navigation.push('RequestlatearrivalnewPage', $event)" />`,
})
export class RequestlatearrivalPage {
  protected readonly navigation = inject(Navigation);
  protected readonly kind = lateArrivalKind;
}
