import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';

export interface MenuEntry<K> {
  key: K;
  name: string;
  icon?: string;
  /** Set for what takes something away. */
  isDrastic?: boolean;
}

/** The entries of a menu; it tells the key of the chosen one. */
@Component({
  selector: 'app-key-menu',
  imports: [IonIcon, IonItem, IonLabel, IonList],
  template: `
    <ion-list lines="none">
      @for (entry of entries(); track entry.key) {
        <ion-item button [detail]="false" (click)="chosen.emit(entry.key)">
          @if (entry.icon) {
            <ion-icon
              slot="start"
              aria-hidden="true"
              [icon]="entry.icon"
              [color]="entry.isDrastic ? 'danger' : 'primary'"
            />
          }
          <ion-label class="uni" [color]="entry.isDrastic ? 'danger' : undefined">{{ entry.name }}</ion-label>
        </ion-item>
      }
    </ion-list>
  `,
  styles: `
    ion-icon {
      margin-inline-end: var(--app-space-l);
    }
  `,
})
export class KeyMenu<K> {
  readonly entries = input.required<readonly MenuEntry<K>[]>();
  readonly chosen = output<K>();
}
