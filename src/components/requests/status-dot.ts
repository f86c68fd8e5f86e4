import { Component, computed, input } from '@angular/core';
import { statuses } from '@/records/requests/request';

/** A dot in the colour of a request's status, given as its number, its letter or its word; none for a new request. */
@Component({
  selector: 'app-status-dot',
  template: '',
  styles: `
    :host {
      display: inline-block;
      flex: none;
      width: 15px;
      height: 15px;
      border-radius: 50%;
      vertical-align: middle;
    }

    :host:not([role]) {
      display: none;
    }
  `,
  host: {
    '[attr.role]': 'word() && "img"',
    '[attr.aria-label]': 'word()',
    '[style.background]': 'word() && "var(--app-" + word() + ")"',
  },
})
export class StatusDot {
  readonly status = input.required<string | number | undefined>();

  protected readonly word = computed(() => {
    const status = String(this.status() || '').toLowerCase();
    return statuses.find((word, index) => status === word || status === word[0] || status === String(index + 1));
  });
}
