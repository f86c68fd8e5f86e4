import { Component, computed, input } from '@angular/core';
import type { Field } from '@angular/forms/signals';

/** One line of red text under the field it belongs to, while there is something to say. */
@Component({
  selector: 'app-error-line',
  template: `
    @if (shown(); as text) {
      <p class="uni" role="alert">{{ text }}</p>
    }
  `,
  styles: `
    :host:empty {
      display: none;
    }

    p {
      margin: 0;
      padding: var(--app-space-xs) var(--app-space-m);
      color: var(--ion-color-danger);
      font-size: var(--app-text-s);
      text-align: center;
    }
  `,
})
export class ErrorLine {
  readonly text = input<string>();
  /** The field, or the fields together, whose first error shows once the user has been there, in place of a text. */
  readonly field = input<Field<unknown>>();

  protected readonly shown = computed(() => {
    const state = this.field()?.();
    return state?.touched() ? state.errorSummary()[0]?.message : this.text();
  });
}
