import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/title-bar';

@Component({
  selector: 'page-register',
  imports: [IonContent, TitleBar],
  template: '<app-title-bar text="Sign in" /><ion-content />',
})
export class RegisterPage {}
