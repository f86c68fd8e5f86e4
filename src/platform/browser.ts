import { Service } from '@angular/core';
import { isPhone } from '@/platform/phone';

/** What may be handed to the phone: web pages, and the address schemes of the phones' map applications. */
const allowed = /^(https?|geo|maps):/i;

/** The phone's own browser, beside the app. */
@Service()
export class Browser {
  open(address: string): void {
    if (!allowed.test(address)) return;
    // A phone opens outside whatever the app would leave itself for. It may block a new window after a request.
    if (isPhone) location.href = address;
    else window.open(address, '_blank', 'noopener');
  }
}
