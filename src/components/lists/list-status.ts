import { Component, computed, input, type Signal } from '@angular/core';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { NoData } from '@/components/lists/no-data';
import { texts } from '@/providers/texts/language';

/** The wording that many screens have for a list without rows. */
export const noResultFound = ['No Result Found', 'ဒေတာမရှိပါ'] as const;

/** A list that a server fills, at once or page by page. */
export interface LoadedList {
  readonly rows: Signal<readonly unknown[]>;
  readonly isLoading: Signal<boolean>;
  readonly failed: Signal<boolean>;
  readonly reload: () => unknown;
}

/** Stands above the rows of a list: says that they are on their way, that there are none, or that nobody knows. */
@Component({
  selector: 'app-list-status',
  imports: [BusySpinner, IonProgressBar, NoData],
  template: `
    @let isBusy = list().isLoading() || busy();
    <app-busy-spinner [busy]="isBusy && !hasRows()" />
    @if (isBusy && hasRows()) {
      <ion-progress-bar type="indeterminate" aria-label="Loading" />
    }
    @if (isBlank()) {
      <app-no-data [text]="none() ?? textData().none" [failed]="list().failed()" [retry]="list().reload" />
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
  `,
})
export class ListStatus {
  readonly list = input.required<LoadedList>();
  /** The rows that show, where they are not all that the list has. */
  readonly shown = input<readonly unknown[]>();
  /** What is said when there are none, in place of "No result found". */
  readonly none = input<string>();
  /** True while the screen waits for something else, such as a delete. */
  readonly busy = input(false);

  protected readonly textData = texts({ none: ['No result found', 'ဒေတာမရှိပါ'] });
  protected readonly hasRows = computed(() => (this.shown() ?? this.list().rows()).length > 0);
  protected readonly isBlank = computed(() => !this.list().isLoading() && !this.hasRows());
}
