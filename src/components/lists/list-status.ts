import { Component, computed, input, type Signal } from '@angular/core';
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
  imports: [BusySpinner, NoData],
  template: `
    <app-busy-spinner [busy]="list().isLoading() || busy()" />
    @if (isBlank()) {
      <app-no-data [text]="none() ?? textData().none" [failed]="list().failed()" [retry]="list().reload" />
    }
  `,
  styles: `
    :host {
      display: contents;
    }

    /* Stays over the rows as they scroll, and takes no room from them. */
    app-busy-spinner {
      display: block;
      position: sticky;
      top: 0;
      left: auto;
      width: fit-content;
      height: 0;
      margin: 0 auto;
      translate: 0 var(--app-space-l);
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
  protected readonly isBlank = computed(
    () => !this.list().isLoading() && (this.shown() ?? this.list().rows()).length === 0,
  );
}
