import { Directive, input } from '@angular/core';

export const detailTemplate = `<app-approval-detail [kind]="kind()" [data]="data()" [status]="paramstapproval()" [mayReverse]="mayDecide()" />`;

/** What the inbox opens the screen of a request with. The screen adds the request's `kind`. */
@Directive()
export abstract class DetailScreen<R> {
  readonly data = input.required<R>();
  /** The code of the status under which it was listed. */
  readonly paramstapproval = input.required<number | string>();
  readonly mayDecide = input(false);
}
