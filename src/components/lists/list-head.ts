import { Component, input, model } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { isFramed } from '@/components/frame/screen-frame';
import { TitleBar } from '@/components/frame/title-bar';
import { FilterToggle } from '@/components/lists/filter-toggle';

/** The title bar of a list with the arrow to its filters. In a tab, which has a title above it, only the arrow shows. */
@Component({
  selector: 'app-list-head',
  imports: [FilterToggle, IonButtons, TitleBar],
  template: `
    @if (isFramed) {
      <ion-buttons><app-filter-toggle [(open)]="open" /></ion-buttons>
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

    ion-buttons {
      justify-content: end;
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
