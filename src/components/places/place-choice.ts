import { Component, computed, input, linkedSignal } from '@angular/core';
import { IonInput } from '@ionic/angular/ion-input';
import { ChoiceList } from '@/components/forms/choice-list';
import { keepWritten } from '@/providers/forms/saving';
import { texts } from '@/providers/texts/language';
import type { MatchedPlace } from '@/records/attendance/locations';

/** The registered place where the user is: named, chosen among several, or typed where there is none. */
@Component({
  selector: 'app-place-choice',
  imports: [ChoiceList, IonInput],
  template: `
    @switch (places().length) {
      @case (0) {
        <ion-input
          class="uni"
          [label]="textData().place"
          [placeholder]="textData().enter"
          [value]="typed()"
          (ionInput)="typed.set($event.detail.value ?? '')"
        />
      }
      @case (1) {
        <strong class="uni">{{ places()[0].t1 }}</strong>
      }
      @default {
        <app-choice-list [label]="textData().place" [entries]="choices()" [(value)]="place" />
      }
    }
  `,
})
export class PlaceChoice {
  readonly places = input.required<readonly MatchedPlace[]>();

  /** What the user has typed before, where no place is registered. */
  readonly preset = input('');

  readonly typed = linkedSignal(this.preset);
  protected readonly place = linkedSignal(() => this.places()[0] as MatchedPlace | undefined);
  protected readonly choices = computed(() => this.places().map((place) => ({ name: place.t1, data: place })));
  protected readonly textData = texts({
    place: ['Place', 'နေရာ'],
    enter: ['Enter location name', 'နေရာအမည် ထည့်ပါ'],
  });

  constructor() {
    keepWritten(() => this.typed() !== this.preset());
  }

  readonly chosen = computed(() => {
    const place = this.place();
    return place ? { locname: place.t1, locsyskey: place.syskey } : { locname: this.typed().trim(), locsyskey: '0' };
  });
}
