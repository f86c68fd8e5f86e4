import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';

/** The empty screen that the link "dailylognew" leads to. */
@Component({
  selector: 'page-dailylognew',
  imports: [IonContent, TitleBar],
  template: `<app-title-bar text="dailylognew" /><ion-content />`,
})
export class DailylognewPage {}
