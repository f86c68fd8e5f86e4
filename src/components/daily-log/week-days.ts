import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { calendar } from 'ionicons/icons';
import { WeekRow } from '@/components/daily-log/week-row';
import type { MyDayGroup } from '@/providers/daily-log/week';
import type { MyDayRow } from '@/records/daily-log';

/** The days of a week, each with its rows. */
@Component({
  selector: 'app-week-days',
  imports: [IonIcon, WeekRow],
  template: `
    @for (group of days(); track group.t1 || $index) {
      <section>
        @if (group.t1) {
          <h2><ion-icon [icon]="icon" aria-hidden="true" />{{ group.t1 }} ({{ group.day }})</h2>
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

    h2 {
      display: flex;
      align-items: center;
      gap: var(--app-space-s);
      margin: var(--app-space-l) var(--app-space-l) 0;
      font-size: var(--app-text-m);
      font-weight: 600;
    }

    ion-icon {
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
  /** The user has tapped an entry of the daily log. */
  readonly openEntry = output<MyDayRow>();

  protected readonly icon = calendar;
}
