import { Component, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonTabBar } from '@ionic/angular/ion-tab-bar';
import { IonTabButton } from '@ionic/angular/ion-tab-button';
import { cardOutline, ellipsisHorizontal, happyOutline, homeOutline, locateOutline } from 'ionicons/icons';
import { ScreenFrame } from '@/components/frame/screen-frame';

interface Tab {
  title: string;
  icon: string;
  /** The screen that the tab shows; without one it cannot be chosen. */
  screen?: string;
}

/** Five tabs at the foot of the screen, each with a screen of its own. */
@Component({
  selector: 'page-home-tab',
  imports: [IonIcon, IonLabel, IonTabBar, IonTabButton, ScreenFrame],
  template: `
    <app-screen-frame [name]="chosen().screen!" />
    <ion-tab-bar class="uni" [selectedTab]="chosen().title">
      @for (tab of tabs; track tab.title) {
        <ion-tab-button [tab]="tab.title" [disabled]="!tab.screen" (click)="chosen.set(tab)">
          <ion-icon [icon]="tab.icon" aria-hidden="true" />
          <ion-label>{{ tab.title }}</ion-label>
        </ion-tab-button>
      }
    </ion-tab-bar>
  `,
})
export class HomeTabPage {
  protected readonly tabs: Tab[] = [
    { title: 'Home', icon: homeOutline, screen: 'EmployeeCardPage' },
    { title: 'Emotion', icon: happyOutline, screen: 'EmotionPage' },
    { title: 'Employee Card', icon: cardOutline, screen: 'EmployeeCardPage' },
    { title: 'Map', icon: locateOutline },
    { title: 'More', icon: ellipsisHorizontal },
  ];
  protected readonly chosen = signal(this.tabs[0]);
}
