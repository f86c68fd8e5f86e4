import { Component, CUSTOM_ELEMENTS_SCHEMA, input } from '@angular/core';
import { defineCustomElement } from '@ionic/core/components/ion-back-button.js';
import { Spoken } from '@/providers/texts/spoken';

/** The way back in a title bar. Ionic's wrapper for Angular would bring a whole router into the start-up code. */
@Component({
  selector: 'app-back-button',
  imports: [Spoken],
  template: `<ion-back-button [icon]="icon()" [attr.aria-label]="'back' | spoken" />`,
  styles: ':host { display: contents }',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
})
export class BackButton {
  /** What it shows in place of its arrow. */
  readonly icon = input<string>();

  constructor() {
    defineCustomElement();
  }
}
