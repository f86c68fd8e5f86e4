import { Component, computed, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import type { Standing } from '@/providers/outbox/item';
import { Overlays } from '@/providers/screens/overlays';
import { texts } from '@/providers/texts/language';

/** What the user can do about something that rests: remove it, or have it sent after all. */
@Component({
  selector: 'app-rest-choice',
  imports: [IonButton],
  template: `
    <ion-button fill="outline" (click)="remove()">{{ textData().remove }}</ion-button>
    <ion-button (click)="insisted.emit()">{{ send() }}</ion-button>
  `,
  host: { class: 'halves' },
})
export class RestChoice {
  private readonly overlays = inject(Overlays);

  readonly standing = input.required<Standing>();
  /** What is asked before it is removed. */
  readonly question = input.required<string>();
  readonly removed = output();
  readonly insisted = output();

  protected readonly textData = texts({
    remove: ['Remove', 'ဖယ်ရှားမည်'],
    no: ['No', 'မဖယ်ရှားပါ'],
    yes: ['Yes', 'ဖယ်ရှားမည်'],
    record: ['Record it', 'မှတ်တမ်းတင်မည်'],
    again: ['Try again', 'ထပ်ကြိုးစားမည်'],
  });
  protected readonly send = computed(() => this.textData()[this.standing() === 'unanswered' ? 'again' : 'record']);

  protected async remove() {
    const { no, yes } = this.textData();
    if ((await this.overlays.alert({ title: this.question() }, [no, yes])) === yes) this.removed.emit();
  }
}
