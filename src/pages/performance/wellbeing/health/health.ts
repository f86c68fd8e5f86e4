import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { TitleBar } from '@/components/frame/title-bar';
import { StoredPhoto } from '@/components/pictures/stored-photo';
import { Session } from '@/providers/session/session';

/** The user's health card. Nothing feeds its counters, so they stand at 0. */
@Component({
  selector: 'page-health',
  imports: [IonContent, IonItem, IonLabel, IonList, StoredPhoto, TitleBar],
  template: `
    <app-title-bar text="Health" />
    <ion-content>
      <app-stored-photo [name]="user()?.t2" />
      <h2 class="uni">{{ user()?.userName }}</h2>
      <ion-list>
        @for (counter of counters; track counter.unit) {
          <ion-item>
            <img slot="start" [src]="counter.icon" alt="" width="44" height="44" />
            <ion-label
              ><span class="clock">0</span>&ngsp;<span class="muted">{{ counter.unit }}</span></ion-label
            >
          </ion-item>
        }
      </ion-list>
    </ion-content>
  `,
  styles: `
    app-stored-photo {
      width: 120px;
      height: 120px;
      margin: var(--app-space-xl) auto 0;
      border-radius: 50%;
    }

    h2 {
      margin: var(--app-space-m) var(--app-space-l) var(--app-space-xl);
      font-size: var(--app-text-l);
      font-weight: 600;
      text-align: center;
    }

    ion-label {
      padding-block: var(--app-space-s);
    }
  `,
})
export class HealthPage {
  protected readonly user = inject(Session).user;
  protected readonly counters = [
    { icon: 'assets/fitness/steps.png', unit: 'Steps' },
    { icon: 'assets/fitness/distance.png', unit: 'Kilometers' },
    { icon: 'assets/fitness/fire.png', unit: 'Calories Burned' },
  ];
}
