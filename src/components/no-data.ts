import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { cloudOfflineOutline, fileTrayOutline } from 'ionicons/icons';

/** What stands in place of a list that has nothing to show. */
@Component({
  selector: 'app-no-data',
  imports: [IonIcon],
  template: `
    <ion-icon [icon]="failed() ? unreachable : empty" aria-hidden="true" />
    <p class="uni">{{ failed() ? "Can't connect right now." : text() }}</p>
  `,
  styles: `
    :host {
      display: block;
      padding: 80px 50px 50px;
      color: var(--app-muted);
      text-align: center;
    }

    ion-icon {
      color: #cccccc;
      font-size: 64px;
    }

    p {
      margin: var(--app-space-s) 0 0;
      font-size: var(--app-text-l);
    }
  `,
})
export class NoData {
  readonly text = input.required<string>();
  /** True when nobody knows whether there is anything: the server could not be reached. */
  readonly failed = input(false);
  protected readonly empty = fileTrayOutline;
  protected readonly unreachable = cloudOfflineOutline;
}
