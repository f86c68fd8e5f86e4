import { Component, inject } from '@angular/core';
import { RequestList } from '@/components/requests/request-list';
import { trainingKind } from '@/pages/requests/training-kind';
import { Navigation } from '@/providers/screens/navigation';

/** The training requests that the user may see. */
@Component({
  selector: 'page-request-training',
  imports: [RequestList],
  template: `<app-request-list
    [kind]="kind"
    (gotoDetail)="navigation.push('RequestTrainingNewPage', { data: $event.data })"
  />`,
})
export class RequestTrainingPage {
  protected readonly navigation = inject(Navigation);
  protected readonly kind = trainingKind;
}
