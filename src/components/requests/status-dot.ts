import { Component, computed, inject, input } from '@angular/core';
import { SpokenNames } from '@/providers/texts/spoken';
import { statuses, type RequestStatus } from '@/records/requests/request';

const tick = 'm6 10.5 3 3 5.5-6.5';
/** Each dot's colour, and what stands in it, as lines on a square of 20: three points, a tick, a cross. */
const dots: Record<RequestStatus, { colour: string; sign: string }> = {
  submitted: { colour: 'var(--app-submitted)', sign: 'M5.5 10h0M10 10h0M14.5 10h0' },
  approved: { colour: 'var(--app-approved)', sign: tick },
  rejected: { colour: 'var(--app-rejected)', sign: 'm6.5 6.5 7 7m0-7-7 7' },
  completed: { colour: 'var(--app-completed)', sign: tick },
};

/**
 * A dot in the colour of a request's status, with a sign that tells it without the colour. The status is given as its
 * number, its letter or its word; a new request has no dot.
 */
@Component({
  selector: 'app-status-dot',
  template: `
    @if (word(); as word) {
      <svg viewBox="0 0 20 20" [class]="word"><path [attr.d]="dots[word].sign" /></svg>
    }
  `,
  styles: `
    :host {
      display: inline-block;
      flex: none;
      width: 20px;
      height: 20px;
      border-radius: 50%;
      vertical-align: middle;
    }

    :host:not([role]) {
      display: none;
    }

    svg {
      display: block;
      fill: none;
      stroke: #1a1a1a;
      stroke-linecap: round;
      stroke-linejoin: round;
      stroke-width: 2.2;
    }

    :is(.submitted, .rejected) {
      stroke: #ffffff;
    }
  `,
  host: {
    '[attr.role]': 'word() && "img"',
    '[attr.aria-label]': 'name()',
    '[style.background]': 'word() && dots[word()!].colour',
  },
})
export class StatusDot {
  private readonly spoken = inject(SpokenNames);

  readonly status = input.required<string | number | undefined>();

  protected readonly dots = dots;
  protected readonly word = computed(() => {
    const status = String(this.status() || '').toLowerCase();
    return statuses.find((word, index) => status === word || status === word[0] || status === String(index + 1));
  });
  protected readonly name = computed(() => {
    const word = this.word();
    return word && this.spoken.say(word);
  });
}
