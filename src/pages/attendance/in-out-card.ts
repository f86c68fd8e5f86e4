import { Component, input } from '@angular/core';
import type { InOut } from '@/records/attendance/attendance';

/** A card about one time in or out: its head tells which of the two it is, and of which day. */
@Component({
  selector: 'app-in-out-card',
  template: `
    <header>
      <h2 class="uni">{{ label() ?? side() }}</h2>
      <span>{{ day() }}</span>
      @if (aside()) {
        <span class="muted">{{ aside() }}</span>
      }
    </header>
    <ng-content />
  `,
  styles: `
    :host {
      --side: #80ab8a;
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--app-space-m);
      border-top: 4px solid var(--side);
    }

    :host(.out) {
      --side: #c5c589;
    }

    /* The key of a record can have 19 digits. */
    header {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--app-space-m);
    }

    :host(.card) h2 {
      margin: 0;
      padding: var(--app-space-xs) var(--app-space-m);
      border-radius: var(--app-radius);
      background: var(--side);
      font-size: var(--app-text-m);
    }

    .muted {
      margin-inline-start: auto;
    }
  `,
  host: { class: 'card', role: 'group', '[attr.aria-label]': 'label() ?? side()', '[class.out]': 'side() === "Out"' },
})
export class InOutCard {
  readonly side = input.required<InOut>();
  /** The side's name in the user's language, where a screen translates it. */
  readonly label = input<string>();
  readonly day = input.required<string>();
  /** What stands at the end of the head. */
  readonly aside = input<string | number>();
}
