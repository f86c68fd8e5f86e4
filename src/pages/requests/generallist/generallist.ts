import { Component, inject } from '@angular/core';
import { RequestList } from '@/components/requests/request-list';
import { generalKind } from '@/pages/requests/general-kind';
import { Navigation } from '@/providers/screens/navigation';

/** The general requests of the user and of the team. */
@Component({
  selector: 'page-generallist',
  imports: [RequestList],
  template: `<app-request-list [kind]="kind" (gotoDetail)="navigation.push('GeneralPage', { data: $event.data })" />`,
})
export class GenerallistPage {
  protected readonly navigation = inject(Navigation);
  protected readonly kind = generalKind;
}
