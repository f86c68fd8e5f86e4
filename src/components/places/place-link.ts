import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { locationOutline } from 'ionicons/icons';
import { Browser } from '@/platform/browser';
import { Global } from '@/providers/global';

/** A position, "latitude,longitude", that opens on the public map, and what is said behind it. */
@Component({
  selector: 'app-place-link',
  imports: [IonIcon],
  template: `
    <button type="button" (click)="browser.open(placePage + position())">
      <ion-icon [icon]="icon" aria-hidden="true" />
      {{ position() }}
    </button>
    <ng-content />
  `,
  styles: `
    /* What is tapped is higher than the line that shows. */
    :host {
      display: block;
      margin-block: calc(-1 * var(--app-space-m));
      color: var(--app-muted);
      font-size: var(--app-text-s);
    }

    button {
      display: inline-flex;
      align-items: center;
      gap: var(--app-space-xs);
      vertical-align: middle;
      min-height: var(--app-touch);
      padding: 0;
      background: none;
      color: var(--ion-color-primary);
      font: inherit;
      text-decoration: underline;
    }
  `,
})
export class PlaceLink {
  protected readonly browser = inject(Browser);
  protected readonly placePage = inject(Global).placePage;

  readonly position = input.required<string>();
  protected readonly icon = locationOutline;
}
