import { Component, inject } from '@angular/core';
import { LoadingBarProgress } from '@/providers/screens/loading-bar';

/** The thin bar along the top edge of a footer that grows while work is under way. */
@Component({
  selector: 'app-loading-bar',
  template: '',
  styles: `
    :host {
      position: absolute;
      inset: 0 0 auto;
      z-index: 11;
      height: 4px;
      background: var(--ion-color-success);
      transform: scaleX(0);
      transform-origin: left;
    }

    :host(.running) {
      transform: scaleX(0.9);
      transition: transform 15s cubic-bezier(0.1, 0.6, 0.3, 1);
    }

    :host(.complete) {
      opacity: 0;
      transform: scaleX(1);
      transition:
        transform 0.2s,
        opacity 0.3s 0.2s;
    }
  `,
  host: { '[class]': 'state()', 'aria-hidden': 'true' },
})
export class LoadingBar {
  protected readonly state = inject(LoadingBarProgress).state;
}
