import { Component, input } from '@angular/core';
import { LetterAvatarDirective } from '@/components/people/letter-avatar';
import type { VoteResult } from '@/records/learning/survey';

/** The choices of a sub-question, each with the number of its votes. */
@Component({
  selector: 'app-vote-list',
  imports: [LetterAvatarDirective],
  template: `
    @for (choice of choices(); track $index) {
      <div role="listitem">
        @if (choice.t1) {
          <text-avatar [text]="choice.t1" />
        }
        <span class="uni">{{ choice.t1 }}</span>
        <b class="number">{{ choice.vote_amount }}</b>
      </div>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--app-space-m);
    }

    div {
      display: flex;
      align-items: center;
      gap: var(--app-space-m);
    }

    span {
      flex: 1;
      overflow-wrap: anywhere;
    }
  `,
  // A keyboard scrolls the votes by this stop.
  host: { role: 'list', tabindex: '0' },
})
export class VoteList {
  readonly choices = input.required<VoteResult['data']>();
}
