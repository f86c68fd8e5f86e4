import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { cloudOfflineOutline, fileTrayOutline } from 'ionicons/icons';
import { texts } from '@/providers/texts/language';

export const unreachable = ["Can't connect right now.", 'ဆာဗာနှင့် ချိတ်ဆက်၍ မရပါ။'] as const;
export const tryAgain = ['Try again', 'ထပ်ကြိုးစားမည်'] as const;

/** What stands in place of a list that has nothing to show. */
@Component({
  selector: 'app-no-data',
  imports: [IonButton, IonIcon],
  template: `
    <ion-icon [icon]="failed() ? failure : empty" aria-hidden="true" />
    <p class="uni">{{ failed() ? refusal() || textData().failed : (text() ?? textData().none) }}</p>
    @if (failed() && retry(); as retry) {
      <ion-button fill="outline" class="uni" (click)="retry()">{{ textData().retry }}</ion-button>
    }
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

    ion-button {
      margin-top: var(--app-space-l);
    }
  `,
})
export class NoData {
  /** What is said when there is nothing, in place of "No result found". */
  readonly text = input<string>();
  /** True when nobody knows whether there is anything: the server could not be reached, or refused to say. */
  readonly failed = input(false);
  /** What the server said as it refused. */
  readonly refusal = input('');
  /** Asks the server again. */
  readonly retry = input<() => unknown>();

  protected readonly textData = texts({
    none: ['No result found', 'ဒေတာမရှိပါ'],
    failed: unreachable,
    retry: tryAgain,
  });
  protected readonly empty = fileTrayOutline;
  protected readonly failure = cloudOfflineOutline;
}
