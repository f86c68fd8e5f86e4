import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TitleBar } from '@/components/frame/title-bar';
import { texts } from '@/providers/texts/language';
import type { PayslipRecord } from '@/records/payslip';
import { shownAmount } from './amount';

/** The lines of one payslip. */
@Component({
  selector: 'page-payslipdetail',
  imports: [IonContent, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" />
    <ion-content>
      <dl class="uni card">
        @for (line of carryData().encodepayrollPreviewList; track $index) {
          <div [class.net]="netPay.test(line.description)">
            <dt>{{ line.description }}</dt>
            <dd>{{ shownAmount(line.amount) }}</dd>
          </div>
        }
      </dl>
    </ion-content>
  `,
  styles: `
    dl {
      padding: 0;
      overflow: hidden;
    }

    /* A number never breaks: one that leaves its label no room stands under it. */
    div {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      gap: var(--app-space-xs) var(--app-space-s);
      padding: var(--app-space-m) var(--app-space-l);
      font-size: var(--app-text-m);
    }

    dt {
      flex: 1 1 7rem;
      min-width: 0;
      overflow-wrap: anywhere;
    }

    .net {
      color: var(--ion-color-primary);
      font-size: var(--app-text-l);
      font-weight: 600;
    }

    div:nth-child(even) {
      background: color-mix(in srgb, var(--app-band) 50%, transparent);
    }

    dd {
      display: flex;
      justify-content: space-between;
      gap: var(--app-space-s);
      min-width: 45%;
      max-width: 100%;
      margin: 0;
      margin-inline-start: auto;
      overflow-wrap: break-word;
      font-variant-numeric: tabular-nums;
      text-align: end;
    }

    dd::before {
      content: ':';
      color: var(--app-muted);
    }
  `,
})
export class PayslipdetailPage {
  /** The payslip, decoded. */
  readonly carryData = input.required<PayslipRecord>();

  /** What the employee gets in the end, by the words for it. */
  protected readonly netPay = /\bnet\b|အသားတင်/i;
  protected readonly shownAmount = shownAmount;
  protected readonly textData = texts({ title: ['Details', 'အချက်အလက်များ'] });
}
