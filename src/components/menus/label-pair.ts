import { Component, inject, input } from '@angular/core';
import { Language } from '@/providers/texts/language';

/** A label that a server sends in both languages, in the one of the moment. */
@Component({
  selector: 'app-label-pair',
  template: `
    @if (language() === 'eng') {
      {{ eng() }}
    } @else {
      <span class="uni">{{ myanmar() }}</span>
    }
  `,
})
export class LabelPair {
  readonly eng = input.required<string | undefined>();
  readonly myanmar = input.required<string | undefined>();
  protected readonly language = inject(Language).current;
}
