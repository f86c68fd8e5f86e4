import { Component, input, model } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { isFramed } from '@/components/frame/screen-frame';
import { TitleBar } from '@/components/frame/title-bar';
import { FilterToggle } from '@/components/lists/filter-toggle';

/** The title bar of a list with the arrow to its filters. In a tab, which has the bar above it, both stand in a plain line. */
@Component({
  selector: 'app-list-head',
  imports: [FilterToggle, IonButtons, TitleBar],
  template: `
    @if (isFramed) {
      <div class="line uni">
        {{ text() }}
        <ion-buttons><app-filter-toggle [(open)]="open" /></ion-buttons>
      </div>
    } @else {
      <app-title-bar [text]="text()">
        @if (hasFilters()) {
          <app-filter-toggle [(open)]="open" />
        }
      </app-title-bar>
    }
  `,
  styles: `
    :host {
      display: contents;
    }

    .line {
      display: flex;
      align-items: center;
      justify-content: space-between;
      padding: var(--app-space-xs) 0 0 var(--app-space-l);
      color: var(--app-muted);
    }
  `,
})
export class ListHead {
  protected readonly isFramed = isFramed();

  readonly text = input.required<string>();
  readonly hasFilters = input(true);
  /** True while the filters show. */
  readonly open = model.required<boolean>();
}
