import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/title-bar';

@Component({
  selector: 'page-home-paperless',
  imports: [IonContent, TitleBar],
  template: '<app-title-bar text="My Office" /><ion-content />',
})
export class HomePaperlessPage {
  readonly myofficesys = input<number>();
}
