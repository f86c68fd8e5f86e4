import { Component, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import type { ScreenName } from '@/providers/screens/navigation';

export interface Tab {
  title: string;
  icon?: string;
  /** The screen that the tab shows; without one it cannot be chosen. */
  screen?: ScreenName;
  /** The inputs of that screen. */
  params?: Record<string, unknown>;
}

/** The names of tabs, side by side. In a title bar it takes the place of the title. */
@Component({
  selector: 'app-tab-strip',
  imports: [IonIcon, IonLabel, IonSegment, IonSegmentButton],
  template: `
    <ion-segment [value]="chosen()" [swipeGesture]="false" (ionChange)="chosen.set(+$event.detail.value!)">
      @for (tab of tabs(); track $index) {
        <ion-segment-button [value]="$index" [disabled]="!tab.screen">
          @if (tab.icon) {
            <ion-icon [icon]="tab.icon" aria-hidden="true" />
          }
          <ion-label class="uni">{{ tab.title }}</ion-label>
        </ion-segment-button>
      }
    </ion-segment>
  `,
  styleUrl: './tab-strip.css',
})
export class TabStrip {
  readonly tabs = input.required<readonly Tab[]>();
  /** The place of the tab that is in front, from 0. */
  readonly chosen = model(0);
}
