import { Component, input } from '@angular/core';
import { notKept, type Standing } from '@/providers/outbox/item';
import { texts } from '@/providers/texts/language';

/** Says how something stands that has not reached its server, and what that has said. */
@Component({
  selector: 'app-standing-text',
  template: `{{ textData()[standing()] }}{{ refusal() ? ': ' + refusal() : '' }}`,
  styles: `
    :host {
      color: var(--app-muted);
    }

    :host(.refused) {
      color: var(--ion-color-danger);
    }
  `,
  host: { '[class.refused]': "['refused', 'unanswered'].includes(standing())" },
})
export class StandingText {
  readonly standing = input.required<Standing>();
  /** The server's words. */
  readonly refusal = input<string>();

  protected readonly textData = texts({
    sending: ['Sending', 'ပို့နေသည်'],
    waiting: ['Waits for the network', 'အင်တာနက် စောင့်နေသည်'],
    notKept,
    refused: ['Not accepted', 'လက်မခံပါ'],
    unanswered: ['The server gives no clear answer', 'ဆာဗာက ရှင်းလင်းစွာ အကြောင်းမပြန်ပါ'],
  });
}
