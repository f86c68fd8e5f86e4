import {
  afterNextRender,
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
  model,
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
      <section>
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
  /** What is to stay in view until the user moves the list: an entry, or its day, or else the one before that. */
  readonly inView = model<InView>();
  /** In the week of a team's member, weekends stand out and each day leads to its route. */
  readonly ofMember = input(false, { transform: booleanAttribute });
  /** The user wants to see the route of a day, "yyyyMMdd". */
  readonly openRoute = output<string>();
  /** The user has tapped an entry of the daily log. */
  readonly openEntry = output<MyDayRow>();

  private readonly rows = viewChildren<WeekRow, ElementRef<HTMLElement>>(WeekRow, { read: ElementRef });

  /** The place of what is to be in view, among all rows of the week: a row, or the first one of a day. */
  private readonly wanted = computed(() => {
    const wanted = this.inView();
    const day = this.days().findLastIndex(({ t1, data }) => t1 && wanted && data[0].t1 <= wanted.t1);
    if (!wanted || day < 0) return undefined;
    const row = this.days()[day].data.findIndex(
      ({ t1, t3 }) => t1 === wanted.t1 && t3 && clockTime(t3) === clockTime(wanted.t3 ?? ''),
    );
    return { isDay: row < 0, place: countRows(this.days().slice(0, day)) + Math.max(0, row) };
  });

  /** Which rows are drawn. That begins anew, with what is wanted, in another week; single days come and go in one. */
  private readonly part = linkedSignal<readonly MyDayGroup[], { first: number; end: number }>({
    source: this.days,
    computation: (days, former) => {
      const { place = 0, isDay = true } = this.wanted() ?? {};
      const isSameWeek = days.some(({ t1 }) => former?.source.some((day) => day.t1 === t1));
      const isDrawn = former && (!this.wanted() || (place >= former.value.first && place < former.value.end));
      if (isSameWeek && isDrawn) return former.value;
      const first = Math.max(0, Math.min(isDay ? place : place - portion / 2, countRows(days) - portion));
      return { first, end: first + portion };
    },
  });
  /** The days as far as they are drawn: the hundreds of rows of a busy week would hold up a cheap phone. */
  protected readonly drawn = computed(() => {
    const { first, end } = this.part();
    let place = 0;
    return this.days().flatMap((group) => {
      const [from, to] = [first, end].map((limit) => Math.max(0, limit - place));
      place += group.data.length;
      const data = group.data.slice(from, to);
      // A day without any rows shows all the same.
      return data.length === 0 && group.data.length > 0 ? [] : { ...group, data };
    });
  });

  private readonly list = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** The first row in view, and its distance from the top of the list, while others are drawn above it. */
  private seen?: { row: HTMLElement; top: number };

  /** False while another screen covers the list: it has no places then, and the rest of it waits. */
  private readonly isShown = signal(true);

  protected readonly icon = calendar;
  protected readonly pin = locationOutline;
  protected readonly weekend = ['Saturday', 'Sunday'];

  constructor() {
    afterNextRender(() => {
      const content = this.list.closest('ion-content');
      for (const move of ['pointerdown', 'wheel']) content?.addEventListener(move, () => this.inView.set(undefined));
    });
    // Rows get their height late.
    const sizes = new ResizeObserver(() => {
      this.isShown.set(this.list.offsetHeight > 0);
      this.keepPlace();
    });
    sizes.observe(this.list);
    inject(DestroyRef).onDestroy(() => sizes.disconnect());
    afterRenderEffect(() => {
      this.rows();
      this.wanted();
      this.keepPlace();
    });
    // What follows comes first, and then what goes before.
    effect(() => {
      const part = this.part();
      const isEnd = part.end >= countRows(this.days());
      const isWhole = isEnd && part.first === 0;
      if (!this.isShown()) return;
      void breath().then(() => {
        if (!this.list.offsetHeight) return;
        this.keepPlace();
        this.seen = isWhole ? undefined : this.firstSeen();
        // No browser keeps the place of whoever is at the top, and some keep none.
        this.list.style.overflowAnchor = isWhole ? '' : 'none';
        const more = isEnd ? { first: Math.max(0, part.first - portion) } : { end: part.end + portion };
        if (!isWhole) this.part.update((now) => (now === part ? { ...part, ...more } : now));
      });
    });
  }

  private firstSeen(): typeof this.seen {
    const { top } = this.list.closest('ion-content')!.getBoundingClientRect();
    const rows = this.rows().map(({ nativeElement }) => nativeElement);
    const row = rows.find((row) => row.getBoundingClientRect().bottom > top);
    return row && { row, top: this.topOf(row) };
  }

  /** Keeps in its place what is wanted, or else what the user sees. */
  private keepPlace(): void {
    const [wanted, { seen }] = [this.wanted(), this];
    const shift = seen?.row.offsetHeight ? this.topOf(seen.row) - seen.top : 0;
    if (seen) seen.top += shift;
    if (wanted) {
      const row = this.rows()[wanted.place - this.part().first]?.nativeElement;
      if (wanted.isDay) row?.closest('section')?.scrollIntoView({ block: 'start' });
      else row?.scrollIntoView({ block: 'center' });
    } else if (shift !== 0) {
      void this.list.closest('ion-content')!.scrollByPoint(0, shift, 0);
    }
  }

  private topOf(row: HTMLElement): number {
    return row.getBoundingClientRect().top - this.list.getBoundingClientRect().top;
  }
}

function countRows(days: readonly MyDayGroup[]): number {
  return days.reduce((sum, { data }) => sum + data.length, 0);
}
