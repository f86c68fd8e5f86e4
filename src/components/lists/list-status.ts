import { Component, computed, effect, inject, input, type Signal, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { NoData, tryAgain, unreachable } from '@/components/lists/no-data';
import { PhotoChances } from '@/providers/storage/photo-chances';
import { texts } from '@/providers/texts/language';
import { Spoken } from '@/providers/texts/spoken';
import { recordDayOf, shownDay, shownTimeOf } from '@/providers/texts/time-texts';
import { Today } from '@/providers/today';

/** The wording that many screens have for a list without rows. */
export const noResultFound = ['No Result Found', 'ဒေတာမရှိပါ'] as const;

/** A list that a server fills, at once or page by page. */
export interface LoadedList {
  readonly rows: Signal<readonly unknown[]>;
  readonly isLoading: Signal<boolean>;
  readonly failed: Signal<boolean>;
  /** What the server said in place of rows. */
  readonly refusal?: Signal<string>;
  /** When the server gave the rows that show. */
  readonly asOf?: Signal<Date | undefined>;
  /** Whether further rows are on their way. */
  readonly more?: Signal<boolean>;
  readonly reload: () => unknown;
  /** Asks for what is missing alone, where that is less than all. */
  readonly retry?: () => unknown;
}

/**
 * Stands above the rows of a list: says that they are on their way, that there are none, that nobody knows, or that those
 * which show are older.
 */
@Component({
  selector: 'app-list-status',
  imports: [BusySpinner, IonButton, IonProgressBar, NoData, Spoken],
  template: `
    @let isBusy = list().isLoading() || busy();
    <app-busy-spinner [busy]="isBusy && !hasRows()" />
    @if (isBusy && hasRows()) {
      <ion-progress-bar type="indeterminate" [attr.aria-label]="'Loading' | spoken" />
    }
    @if (isOlder()) {
      <div class="notice uni" role="status">
        <div>
          <div>{{ refusal() || textData().failed }}</div>
          <small>{{ age() }}</small>
        </div>
        <ion-button fill="clear" (click)="retry()">{{ textData().retry }}</ion-button>
      </div>
    }
    @if (isBlank()) {
      <app-no-data
        [text]="none()"
        [failed]="list().failed() && !hasRows()"
        [refusal]="refusal()"
        [retry]="list().reload"
      />
    }
  `,
  styles: `
    :host {
      display: contents;
    }

    /* Both stay in view as the content scrolls, and take no room from it. */
    app-busy-spinner,
    ion-progress-bar {
      display: block;
      position: sticky;
      top: 0;
    }

    app-busy-spinner {
      left: auto;
      width: fit-content;
      height: 0;
      margin: 0 auto;
      translate: 0 var(--app-space-l);
    }

    ion-progress-bar {
      z-index: 5;
      height: 4px;
      margin-bottom: -4px;
    }

    .notice {
      position: sticky;
      top: 0;
      z-index: 3;
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--app-space-s);
      padding: var(--app-space-xs) var(--app-corner, var(--app-space-s)) var(--app-space-xs) var(--app-space-l);
      border-bottom: 1px solid var(--app-line);
      background: var(--app-band);
    }

    .notice ion-button {
      flex: none;
      margin: 0;
    }
  `,
})
export class ListStatus {
  private readonly today = inject(Today).day;

  readonly list = input.required<LoadedList>();
  /** The rows that show, where they are not all that the list has. */
  readonly shown = input<readonly unknown[]>();
  /** What is said when there are none, in place of "No result found". */
  readonly none = input<string>();
  /** True while the screen waits for something else, such as a delete. */
  readonly busy = input(false);

  protected readonly textData = texts({
    failed: unreachable,
    retry: tryAgain,
    asOf: ['As of', 'နောက်ဆုံးရရှိချိန်'],
  });
  protected readonly refusal = computed(() => this.list().refusal?.() ?? '');
  protected readonly hasRows = computed(() =>
    [this.list().rows(), this.shown() ?? []].some(({ length }) => length > 0),
  );
  /** The rows are those from before a refusal or a failure. */
  protected readonly isOlder = computed(() => this.hasRows() && this.list().failed() && !this.list().isLoading());
  /** Of when those rows are: the time, and the day unless it is today. */
  protected readonly age = computed(() => {
    const time = this.list().asOf?.();
    if (!time) return '';
    const day = recordDayOf(time);
    return `${this.textData().asOf} ${day === this.today() ? '' : `${shownDay(day)} `}${shownTimeOf(time)}`;
  });
  protected readonly isBlank = computed(() => {
    const { rows, isLoading, more } = this.list();
    return !isLoading() && !more?.() && (this.shown() ?? rows()).length === 0;
  });

  constructor() {
    const chances = inject(PhotoChances);
    // The photos beside the rows may have been out of reach.
    effect(() => {
      const { asOf, failed, isLoading } = this.list();
      void asOf?.();
      if (!isLoading() && !failed()) untracked(() => chances.give());
    });
  }

  protected retry() {
    const { retry, reload } = this.list();
    return (retry ?? reload)();
  }
}
