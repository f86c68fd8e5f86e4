import { Component, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonMenuButton } from '@ionic/angular/ion-menu-button';
import { checkmarkCircle } from 'ionicons/icons';
import { TitleBar } from '@/components/frame/title-bar';
import { ListStatus } from '@/components/lists/list-status';
import { rowsOf, serverList } from '@/providers/lists/server-list';
import { Overlays } from '@/providers/screens/overlays';
import { Spoken } from '@/providers/texts/spoken';
import { shownDay } from '@/providers/texts/time-texts';
import { list } from '@/records/reader';
import { type TrainingClassPlan, trainingClassPlan } from '@/records/requests/training';

/**
 * The tenant's class plans. One can be marked as requested, which lasts only as long as the screen.
 * No screen opens it at present.
 */
@Component({
  selector: 'page-training',
  imports: [IonContent, IonIcon, IonItem, IonLabel, IonList, IonMenuButton, ListStatus, Spoken, TitleBar],
  template: `
    <app-title-bar text="Training Request">
      @if (data() === 'MyApp') {
        <ion-menu-button [attr.aria-label]="'Menu' | spoken" [autoHide]="false" />
      }
    </app-title-bar>
    <ion-content>
      <app-list-status none="No Result Found" [list]="plans" />
      @if (plans.rows().length > 0) {
        <ion-list>
          @for (plan of plans.rows(); track plan) {
            @let isRequested = requested().includes(plan);
            <ion-item button detail="false" [class.requested]="isRequested" (click)="gotoDetail(plan)">
              <ion-label class="uni">
                <h2>{{ plan.t1 }}&nbsp;-&nbsp;{{ plan.t2 }}</h2>
                <p>{{ shownDay(plan.t3) }} ~ {{ shownDay(plan.t4) }}</p>
              </ion-label>
              @if (isRequested) {
                <ion-icon slot="end" color="success" [attr.aria-label]="'Requested' | spoken" [icon]="tick" />
              }
            </ion-item>
          }
        </ion-list>
      }
    </ion-content>
  `,
  styles: '.requested { --background: #e8faed; }',
})
export class TrainingPage {
  private readonly overlays = inject(Overlays);

  /** "MyApp" gives the title bar the side menu's button. */
  readonly data = input<string>();

  protected readonly shownDay = shownDay;
  protected readonly tick = checkmarkCircle;
  protected readonly plans = serverList(() => ({
    operation: 'serviceTraining/readClassPlan',
    reply: rowsOf(list(trainingClassPlan), (plans) => plans),
    callSite: 342,
  }));
  protected readonly requested = signal<TrainingClassPlan[]>([]);

  protected async gotoDetail(plan: TrainingClassPlan) {
    const answer = await this.overlays.alert({ title: 'Training Request', message: 'Request?' }, ['Cancel', 'Request']);
    if (!answer) return;
    const others = this.requested().filter((other) => other !== plan);
    this.requested.set(answer === 'Request' ? [...others, plan] : others);
  }
}
