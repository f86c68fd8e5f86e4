import { Component, input, model } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronDown, chevronForward } from 'ionicons/icons';

/** A heading that a tap opens and closes, over what it holds. A picture marked `slot="start"` stands before it. */
@Component({
  selector: 'app-fold-out',
  imports: [IonIcon],
  template: `
    <button type="button" class="uni" [attr.aria-expanded]="open()" (click)="open.set(!open())">
      <ng-content select="[slot=start]" />
      <span>
        {{ heading() }}
        @if (summary() && !open()) {
          <small class="muted">{{ summary() }}</small>
        }
      </span>
      <ion-icon [icon]="open() ? down : forward" aria-hidden="true" />
    </button>
    @if (open()) {
      <div><ng-content /></div>
    }
  `,
  styles: `
    :host {
      display: block;
    }

    :host(.card) {
      padding: 0;
      overflow: hidden;
      font-weight: 600;
    }

    button {
      display: flex;
      align-items: center;
      gap: var(--app-space-m);
      width: 100%;
      min-height: 56px;
      padding: var(--app-space-m) var(--app-space-l);
      background: none;
      color: inherit;
      font-size: var(--app-text-m);
      font-weight: inherit;
      line-height: normal;
      text-align: start;
      outline-offset: -2px;
    }

    span {
      flex: 1;
      overflow-wrap: anywhere;
    }

    small {
      display: block;
      font-weight: 400;
    }

    ion-icon {
      color: var(--app-muted);
      font-size: 20px;
    }

    div {
      border-top: 1px solid var(--app-line);
      font-weight: 400;
      --ion-item-border-color: transparent;
    }
  `,
})
export class FoldOut {
  readonly heading = input.required<string>();
  /** What stands under the heading while it is closed. */
  readonly summary = input<string>();
  readonly open = model(false);

  protected readonly down = chevronDown;
  protected readonly forward = chevronForward;
}
