import { Component, computed, input, output, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonModal } from '@ionic/angular/ion-modal';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import type { Choice } from '@/components/forms/choice-list';
import { LoadMore } from '@/components/lists/load-more';
import { NoData } from '@/components/lists/no-data';
import { SearchField } from '@/components/lists/search-field';
import { growingList } from '@/providers/lists/growing-list';
import { matching } from '@/providers/lists/matching';
import { texts } from '@/providers/texts/language';

/** The window in which one of hundreds of entries is found and chosen. */
@Component({
  selector: 'app-choice-search',
  imports: [IonButton, IonContent, IonItem, IonModal, IonRadio, IonRadioGroup, LoadMore, NoData, SearchField],
  template: `
    <ion-modal class="dialog" [isOpen]="isOpen()" (didDismiss)="closed.emit(); typed.set({ text: '' })">
      <ng-template>
        <h2 class="uni">{{ label() }}</h2>
        <app-search-field atOnce (typed)="typed.set({ text: $event })" />
        <ion-content>
          <ion-radio-group [attr.aria-label]="label()" [value]="chosen()">
            @for (entry of drawn.rows(); track entry.data) {
              <ion-item>
                <ion-radio
                  class="uni"
                  [value]="entry.data"
                  [disabled]="entry.disabled ?? false"
                  (click)="picked.emit(entry.data)"
                  (keyup.space)="picked.emit(entry.data)"
                  >{{ entry.name }}</ion-radio
                >
              </ion-item>
            } @empty {
              <app-no-data [text]="textData().none" />
            }
          </ion-radio-group>
          <app-load-more [more]="drawn.more()" [doInfinite]="drawn.next" />
        </ion-content>
        <ion-button fill="clear" class="uni" (click)="closed.emit()">{{ textData().cancel }}</ion-button>
      </ng-template>
    </ion-modal>
  `,
  styles: `
    ion-modal {
      --height: min(85%, 40rem);
      --background: var(--app-page);
    }

    h2 {
      padding: var(--app-space-l) var(--app-space-l) 0;
    }

    ion-button {
      align-self: end;
      margin: var(--app-space-xs) var(--app-space-m);
    }
  `,
})
export class ChoiceSearch<T> {
  readonly label = input.required<string>();
  readonly entries = input.required<readonly Choice<T>[]>();
  readonly chosen = input<unknown>();
  readonly isOpen = input.required<boolean>();

  readonly picked = output<T>();
  readonly closed = output();

  protected readonly textData = texts({
    none: ['No result found', 'ဒေတာမရှိပါ'],
    cancel: ['Cancel', 'မလုပ်ပါ'],
  });
  /** Another object for each text, also for that of each new visit. */
  protected readonly typed = signal({ text: '' });
  protected readonly drawn = growingList(
    computed(() => matching(this.entries(), this.typed().text, ({ name }) => [name])),
    { question: this.typed },
  );
}
