import { Component, input, output } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { TitleBar } from '@/components/frame/title-bar';

/** A whole screen that asks for one of a few values. */
@Component({
  selector: 'app-choice-screen',
  imports: [IonContent, IonItem, IonRadio, IonRadioGroup, TitleBar],
  template: `
    <app-title-bar [text]="title()" />
    <ion-content>
      <ion-radio-group [attr.aria-label]="title()" [value]="value()" (ionChange)="choose.emit($event.detail.value)">
        @for (choice of choices(); track choice.value) {
          <ion-item [lines]="$last ? 'none' : undefined">
            <ion-radio [class]="font()" [value]="choice.value" (click)="confirm(choice.value)">{{
              choice.name
            }}</ion-radio>
          </ion-item>
        }
      </ion-radio-group>
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class ChoiceScreen<T extends string> {
  readonly title = input.required<string>();
  readonly choices = input.required<readonly { name: string; value: T }[]>();
  /** The value that is marked. */
  readonly value = input.required<T | undefined>();
  /** The encoding of the names. */
  readonly font = input<'uni' | 'zg'>('uni');
  readonly choose = output<T>();

  /** A tap on the marked value chooses it, too: the group tells of changes only. */
  protected confirm(value: T) {
    if (value === this.value()) this.choose.emit(value);
  }
}
