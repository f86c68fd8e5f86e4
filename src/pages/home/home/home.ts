import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/title-bar';

@Component({
  selector: 'page-home',
  imports: [IonContent, TitleBar],
  template: '<app-title-bar text="Home" /><ion-content />',
})
export class HomePage {}
