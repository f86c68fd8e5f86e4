import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, linkedSignal, output, signal, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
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

/** The window in which one of hundreds of entries is found and chosen, or several of them are ticked. */
@Component({
  selector: 'app-choice-search',
  imports: [
    IonButton,
    IonCheckbox,
    IonContent,
    IonItem,
    IonList,
    IonModal,
    IonRadio,
    IonRadioGroup,
    LoadMore,
    NgTemplateOutlet,
    NoData,
    SearchField,
  ],
  template: `
    <ion-modal
      class="dialog"
      [attr.aria-label]="label()"
      [isOpen]="isOpen()"
      (didDismiss)="closed.emit(); typed.set({ text: '' })"
    >
      <ng-template>
        <h2 class="uni">{{ label() }}</h2>
        <app-search-field atOnce (typed)="typed.set({ text: $event })" />
        <ion-content>
          @if (multiple()) {
            <ion-list [attr.aria-label]="label()"><ng-container [ngTemplateOutlet]="rows" /></ion-list>
          } @else {
            <ion-radio-group [attr.aria-label]="label()" [value]="chosen()[0]">
              <ng-container [ngTemplateOutlet]="rows" />
            </ion-radio-group>
          }
          <app-load-more [pages]="drawn" />
        </ion-content>
        <div class="foot">
          <ion-button fill="clear" class="uni" (click)="closed.emit()">{{ textData().cancel }}</ion-button>
          @if (multiple()) {
            <ion-button fill="clear" class="uni" (click)="takeTicked()">{{ textData().ok }}</ion-button>
          }
        </div>
      </ng-template>
    </ion-modal>
    <ng-template #rows>
      @for (entry of drawn.rows(); track entry.data) {
        <ion-item>
          @if (multiple()) {
            <ion-checkbox
              class="uni"
              [checked]="ticked().has(entry.data)"
              [disabled]="entry.disabled ?? false"
              (ionChange)="tick(entry.data, $event.detail.checked)"
              >{{ entry.name }}</ion-checkbox
            >
          } @else {
            <ion-radio
              class="uni"
              [value]="entry.data"
              [disabled]="entry.disabled ?? false"
              (click)="picked.emit([entry.data])"
              (keyup.space)="picked.emit([entry.data])"
              >{{ entry.name }}</ion-radio
            >
          }
        </ion-item>
      } @empty {
        <app-no-data />
      }
    </ng-template>
  `,
  styles: `
    ion-modal {
      --height: min(85%, 40rem);
      --background: var(--app-page);
    }

    h2 {
      padding: var(--app-space-l) var(--app-space-l) 0;
    }

    .foot {
      align-self: end;
      margin: var(--app-space-xs) var(--app-space-m);
    }
  `,
})
export class ChoiceSearch<T> {
  readonly label = input.required<string>();
  readonly entries = input.required<readonly Choice<T>[]>();
  readonly chosen = input.required<readonly unknown[]>();
  readonly multiple = input(false);
  readonly isOpen = input.required<boolean>();

  /** One entry, or all that are ticked, in their order. */
  readonly picked = output<T[]>();
  readonly closed = output();

  protected readonly textData = texts({
    cancel: ['Cancel', 'မလုပ်ပါ'],
    ok: ['OK', 'လုပ်မည်'],
  });
  /** Another object for each text, also for that of each new visit. */
  protected readonly typed = signal({ text: '' });
  /** What is ticked stays so whatever is searched for. Each visit begins with what is chosen. */
  protected readonly ticked = linkedSignal({
    source: () => ({ chosen: this.chosen(), isOpen: this.isOpen() }),
    computation: ({ chosen }): ReadonlySet<unknown> => new Set(chosen),
  });
  protected readonly drawn = growingList(
    computed(() => {
      const found = matching(this.entries(), this.typed().text, ({ name }) => [name]);
      // Ticks far down would be out of sight. Nothing moves while the user ticks.
      const ticked = untracked(this.ticked);
      const isTicked = ({ data }: Choice<T>) => ticked.has(data);
      return this.multiple() ? [...found.filter(isTicked), ...found.filter((entry) => !isTicked(entry))] : found;
    }),
    { question: this.typed },
  );

  protected tick(data: T, isTicked: boolean) {
    this.ticked.update((ticked) => new Set(isTicked ? [...ticked, data] : [...ticked].filter((one) => one !== data)));
  }

  protected takeTicked() {
    const data = this.entries().map((entry) => entry.data);
    this.picked.emit(data.filter((one) => this.ticked().has(one)));
  }
}
