import { Component, computed, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { apps } from 'ionicons/icons';
import { ScreenTabs, type Tab } from '@/components/frame/screen-tabs';
import { TitleBar } from '@/components/frame/title-bar';
import { closer } from '@/providers/screens/navigation';
import { texts } from '@/providers/texts/language';

/** Collaboration: the user's conversations and their contacts. */
@Component({
  selector: 'page-supertabs',
  imports: [IonButton, IonButtons, IonHeader, IonIcon, IonToolbar, ScreenTabs, TitleBar],
  template: `
    @if (landing()) {
      <ion-header>
        <ion-toolbar>
          <ion-buttons slot="start">
            <ion-button aria-label="Close" (click)="close()">
              <ion-icon slot="icon-only" aria-hidden="true" [icon]="apps" />
            </ion-button>
          </ion-buttons>
        </ion-toolbar>
      </ion-header>
    } @else {
      <app-title-bar text="" />
    }
    <app-screen-tabs [tabs]="tabs()" [(chosen)]="chosen" />
  `,
})
export class SupertabsPage {
  readonly close = closer();

  /** Offers the way to all apps in place of the way back. */
  readonly landing = input(false);

  private readonly textData = texts({
    conversations: ['Collaboration', 'ဆွေးနွေးခြင်း'],
    contacts: ['Contacts', 'အဆက်အသွယ်များ'],
  });

  protected readonly apps = apps;
  protected readonly chosen = signal(0);
  protected readonly tabs = computed((): Tab[] => [
    { title: this.textData().conversations, screen: 'MessagePage' },
    { title: this.textData().contacts, screen: 'ContactPage' },
  ]);

  ionViewWillEnter() {
    this.chosen.set(0);
  }
}
