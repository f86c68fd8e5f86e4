import { Component, inject } from '@angular/core';
import { RequestList } from '@/components/requests/request-list';
import { earlyOutKind } from '@/pages/late-early/kinds';
import { Navigation } from '@/providers/screens/navigation';

/** The early outs of the user and of the team. */
@Component({
  selector: 'page-requestearlyout',
  imports: [RequestList],
  template: `<app-request-list [kind]="kind" (gotoDetail)="navigation.push('RequestearlyoutnewPage', $event)" />`,
})
export class RequestearlyoutPage {
  protected readonly navigation = inject(Navigation);
  protected readonly kind = earlyOutKind;
}
