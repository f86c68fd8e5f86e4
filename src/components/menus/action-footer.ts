import { Component, input } from '@angular/core';
import { IonFooter } from '@ionic/angular/ion-footer';
import { LoadingBar } from '@/components/frame/loading-bar';
import { AppIcon } from '@/components/menus/app-icon';
import type { NextAction } from '@/records/attendance/attendance';

export interface FooterAction {
  label: string;
  icon?: string;
  /** The address of a picture in the icon's place. */
  picture?: string;
  /** Marks the entry that stands for the open screen. */
  current?: boolean;
  /** Only on the time in or out, which stands out: the one that is due. */
  next?: NextAction;
  disabled?: boolean;
  run: () => unknown;
}

/** Rows of actions at the foot of a screen, under the loading bar. Without any there is no footer. */
@Component({
  selector: 'app-action-footer',
  imports: [AppIcon, IonFooter, LoadingBar],
  styleUrl: './action-footer.css',
  template: `
    @if (rows().length > 0) {
      <ion-footer>
        <app-loading-bar />
        @for (row of rows(); track $index) {
          <div class="row">
            @for (action of row; track $index) {
              <button
                type="button"
                [class]="action.next === undefined ? '' : 'time ' + action.next"
                [disabled]="action.disabled"
                [attr.aria-current]="action.current ? 'page' : null"
                (click)="action.run()"
              >
                @if (action.picture) {
                  <img [src]="action.picture" alt="" />
                } @else if (action.icon) {
                  <app-icon [name]="action.icon" />
                }
                <span class="uni">{{ action.label }}</span>
              </button>
            }
          </div>
        }
      </ion-footer>
    }
  `,
})
export class ActionFooter {
  readonly rows = input.required<readonly (readonly FooterAction[])[]>();
}
