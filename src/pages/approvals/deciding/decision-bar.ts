import { Component, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { Language } from '@/providers/texts/language';
import { type Verdict, verdictTexts } from './decision';

/** A button for each verdict that is on offer. */
@Component({
  selector: 'app-decision-bar',
  imports: [IonButton],
  template: `
    @for (verdict of verdicts(); track verdict) {
      <ion-button
        class="uni"
        [color]="verdict === 'approved' ? 'success' : 'danger'"
        [fill]="verdict === 'approved' ? 'solid' : 'outline'"
        [disabled]="disabled()"
        (click)="decide.emit(verdict)"
      >
        {{ inEnglish() ? verdictTexts[verdict][0] : language.text(verdictTexts[verdict]) }}
        {{ count() ? '(' + count() + ')' : '' }}
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-auto-columns: minmax(0, 1fr);
      grid-auto-flow: column;
      gap: var(--app-space-m);
      padding: var(--app-space-s) var(--app-space-l);
    }
  `,
})
export class DecisionBar {
  protected readonly language = inject(Language);
  protected readonly verdictTexts = verdictTexts;

  readonly verdicts = input.required<Verdict[]>();
  /** How many requests the buttons decide, where the approver chooses that. */
  readonly count = input<number>();
  readonly disabled = input(false);
  /** True when the buttons are English whatever the language. */
  readonly inEnglish = input(false);
  readonly decide = output<Verdict>();
}
