import { Component, inject } from '@angular/core';
import { RequestList } from '@/components/requests/request-list';
import { travelKind } from '@/pages/requests/travel-kind';
import { Navigation } from '@/providers/screens/navigation';

/** The travel requests of the user and of the team. */
@Component({
  selector: 'page-request-travel',
  imports: [RequestList],
  template: `<app-request-list
    [kind]="kind"
    (gotoDetail)="navigation.push('RequestTravelNewPage', { data: $event.data })"
  />`,
})
export class RequestTravelPage {
  protected readonly navigation = inject(Navigation);
  protected readonly kind = travelKind;
}
