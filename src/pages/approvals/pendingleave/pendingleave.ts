import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';

/** A sample of the card that confirms a leave request. No screen opens it at present. */
@Component({
  selector: 'page-pendingleave',
  imports: [IonContent, TitleBar],
  template: `
    <app-title-bar [text]="data().name + ' Pending'" />
    <ion-content>
      <h2 class="uni">{{ data().status }} Successfully</h2>
      <dl class="card">
        @for (line of sample; track $index) {
          <div>
            <dt class="muted">{{ line[0] }}</dt>
            <dd>{{ line[1] }}</dd>
          </div>
        }
      </dl>
    </ion-content>
  `,
  styles: `
    h2 {
      margin: var(--app-space-xl) var(--app-space-l);
      font-size: var(--app-text-l);
      text-align: center;
    }

    dl {
      padding-block: 0;
      box-shadow: none;
    }

    div {
      padding-block: var(--app-space-m);
    }

    div + div {
      border-top: 1px solid var(--app-line);
    }

    dd {
      margin: var(--app-space-xs) 0 0;
      font-weight: 600;
    }
  `,
})
export class PendingleavePage {
  readonly data = input.required<{ name: string; status: string }>();

  protected readonly sample = [
    ['Reference Number', '100200300'],
    ['Name', 'Ma Thandar Win'],
    ['Employee ID', '10045'],
    ['Status', 'Submitted'],
  ];
}
