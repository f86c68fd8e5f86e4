import { Component, model } from '@angular/core';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { texts } from '@/providers/texts/language';

/** The box that is ticked to have a photo taken with what is about to be recorded. */
@Component({
  selector: 'app-camera-choice',
  imports: [IonCheckbox],
  template: `
    <ion-checkbox
      class="uni"
      labelPlacement="end"
      justify="start"
      [checked]="checked()"
      (ionChange)="checked.set($event.detail.checked)"
    >
      {{ textData().camera }}
    </ion-checkbox>
  `,
  styles: ':host { display: contents }',
})
export class CameraChoice {
  readonly checked = model.required<boolean>();

  protected readonly textData = texts({ camera: ['Camera', 'ကင်မရာ'] });
}
