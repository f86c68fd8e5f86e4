import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChildren,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { calendar, locationOutline } from 'ionicons/icons';
import { WeekRow } from '@/components/daily-log/week-row';
import { breath } from '@/platform/breath';
import type { InView, MyDayGroup } from '@/providers/daily-log/week';
import { Spoken } from '@/providers/texts/spoken';
import { clockTime } from '@/providers/texts/time-texts';
import type { MyDayRow } from '@/records/attendance/daily-log';

/** How many rows are drawn without a pause. */
const portion = 20;

/** The days of a week, each with its rows. */
@Component({
  selector: 'app-week-days',
  imports: [IonButton, IonIcon, Spoken, WeekRow],
  template: `
    @for (group of drawn(); track group.t1 || $index) {
      <section #section>
        @if (group.t1) {
          <header>
            <h2>
              <ion-icon [icon]="icon" aria-hidden="true" />
              <span>
                @if (ofMember()) {
                  {{ group.t1 }} <span [class.weekend]="weekend.includes(group.day)">{{ group.day }}</span>
                } @else {
                  {{ group.t1 }} ({{ group.day }})
                }
              </span>
            </h2>
            @if (ofMember()) {
              <ion-button
                fill="clear"
                [attr.aria-label]="'Route of …' | spoken: group.t1"
                (click)="openRoute.emit(group.data[0].t1)"
              >
                <ion-icon slot="icon-only" [icon]="pin" aria-hidden="true" />
              </ion-button>
            }
          </header>
        }
        <div class="card">
          @for (row of group.data; track row.syskey || row.id || $index) {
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

    /* The rows pass under their day, whose end has room for the button to the week before. */
    header {
      position: sticky;
      top: 0;
      z-index: 2;
      display: flex;
      align-items: center;
      min-height: calc(var(--app-touch) + 2 * var(--app-space-s));
      padding-inline: var(--app-space-l) calc(var(--app-touch) + var(--app-space-l));
      background: var(--ion-background-color);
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
      margin-top: 0;
      padding: 0;
      overflow: hidden;
    }
  `,
})
export class WeekDays {
  readonly days = input.required<readonly MyDayGroup[]>();
  /** What is to be in view: an entry, or its day, or else the one before that. */
  readonly inView = input<InView>();
  /** In the week of a team's member, weekends stand out and each day leads to its route. */
  readonly ofMember = input(false, { transform: booleanAttribute });
  /** The user wants to see the route of a day, "yyyyMMdd". */
  readonly openRoute = output<string>();
  /** The user has tapped an entry of the daily log. */
  readonly openEntry = output<MyDayRow>();

  private readonly sections = viewChildren<ElementRef<HTMLElement>>('section');

  /** How many rows are drawn, which begins anew with another week. Single days come and go in one. */
  private readonly count = linkedSignal<readonly MyDayGroup[], number>({
    source: this.days,
    computation: (days, former) => {
      const isSameWeek = days.some(({ t1 }) => former?.source.some((day) => day.t1 === t1));
      return former && isSameWeek ? former.value : portion;
    },
  });
  /** The days as far as they are drawn: the hundreds of rows of a busy week would hold up a cheap phone. */
  protected readonly drawn = computed(() => {
    let left = this.count();
    return this.days().flatMap((group) => {
      const room = left;
      left -= group.data.length;
      return room < 0 ? [] : { ...group, data: group.data.slice(0, room) };
    });
  });

  /** Rows have none when they are first drawn. */
  private readonly height = signal(0);

  protected readonly icon = calendar;
  protected readonly pin = locationOutline;
  protected readonly weekend = ['Saturday', 'Sunday'];

  constructor() {
    const sizes = new ResizeObserver(([{ contentRect }]) => this.height.set(contentRect.height));
    sizes.observe(inject<ElementRef<HTMLElement>>(ElementRef).nativeElement);
    inject(DestroyRef).onDestroy(() => sizes.disconnect());
    effect(() => {
      const count = this.count();
      const hasRest = this.days().reduce((sum, { data }) => sum + data.length, 0) > count;
      if (hasRest) void breath().then(() => this.count.update((current) => Math.max(current, count + portion)));
    });
    afterRenderEffect(() => {
      this.height();
      const wanted = this.inView();
      const place = this.days().findLastIndex(({ t1, data }) => t1 && wanted && data[0].t1 <= wanted.t1);
      if (!wanted || place < 0) return;
      const section = this.sections().at(place)?.nativeElement;
      const { data } = this.days()[place];
      const row = data.findIndex(
        ({ t1, t3 }) => t1 === wanted.t1 && t3 && clockTime(t3) === clockTime(wanted.t3 ?? ''),
      );
      if (row < 0) section?.scrollIntoView({ block: 'start' });
      else section?.querySelectorAll('app-week-row')[row]?.scrollIntoView({ block: 'center' });
    });
  }
}
