import { Component, inject } from '@angular/core';
import { RequestList } from '@/components/requests/request-list';
import { overtimeKind } from '@/pages/claims-overtime/overtime-kind';
import { Navigation } from '@/providers/screens/navigation';

/** The overtime requests of the user and of the team. */
@Component({
  selector: 'page-requestovertime',
  imports: [RequestList],
  template: `<app-request-list [kind]="kind" (gotoDetail)="navigation.push('RequestovertimenewPage', $event)" />`,
})
export class RequestovertimePage {
  protected readonly navigation = inject(Navigation);
  protected readonly kind = overtimeKind;
}
