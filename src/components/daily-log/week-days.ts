import { booleanAttribute, Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { calendar, locationOutline } from 'ionicons/icons';
import { WeekRow } from '@/components/daily-log/week-row';
import type { MyDayGroup } from '@/providers/daily-log/week';
import type { MyDayRow } from '@/records/attendance/daily-log';

/** The days of a week, each with its rows. */
@Component({
  selector: 'app-week-days',
  imports: [IonButton, IonIcon, WeekRow],
  template: `
    @for (group of days(); track group.t1 || $index) {
      <section>
        @if (group.t1) {
          <header>
            <h2>
              <ion-icon [icon]="icon" aria-hidden="true" />
              @if (ofMember()) {
                {{ group.t1 }} <span [class.weekend]="weekend.includes(group.day)">{{ group.day }}</span>
              } @else {
                {{ group.t1 }} ({{ group.day }})
              }
            </h2>
            @if (ofMember()) {
              <ion-button
                fill="clear"
                [attr.aria-label]="'Route of ' + group.t1"
                (click)="openRoute.emit(group.data[0].t1)"
              >
                <ion-icon slot="icon-only" [icon]="pin" aria-hidden="true" />
              </ion-button>
            }
          </header>
        }
        <div class="card">
          @for (row of group.data; track $index) {
            <app-week-row [row]="row" (openEntry)="openEntry.emit($event)" />
          }
        </div>
      </section>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    header {
      display: flex;
      align-items: center;
      margin: var(--app-space-l) var(--app-space-l) 0;
    }

    ion-button {
      margin-block: calc(-1 * var(--app-space-m));
    }

    .weekend {
      color: var(--ion-color-danger);
    }

    h2 {
      display: flex;
      align-items: center;
      gap: var(--app-space-s);
      margin: 0;
      font-size: var(--app-text-m);
      font-weight: 600;
    }

    h2 ion-icon {
      color: var(--app-muted);
    }

    .card {
      margin-top: var(--app-space-s);
      padding: 0;
      overflow: hidden;
    }
  `,
})
export class WeekDays {
  readonly days = input.required<readonly MyDayGroup[]>();
  /** In the week of a team's member, weekends stand out and each day leads to its route. */
  readonly ofMember = input(false, { transform: booleanAttribute });
  /** The user wants to see the route of a day, "yyyyMMdd". */
  readonly openRoute = output<string>();
  /** The user has tapped an entry of the daily log. */
  readonly openEntry = output<MyDayRow>();

  protected readonly icon = calendar;
  protected readonly pin = locationOutline;
  protected readonly weekend = ['Saturday', 'Sunday'];
}
