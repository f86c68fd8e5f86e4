import { Service } from '@angular/core';
import { isPhone } from '@/platform/phone';

/** What may be handed to the phone: web pages, and the address schemes of the phones' map applications. */
const allowed = /^(https?|geo|maps):/i;

/**
 * Whether an address is the app's own. A phone would open it in the app's place, where even the script of a received
 * picture could read the session. It looks at no port.
 */
export function isOwn(
  address: string,
  app: Pick<Location, 'hostname' | 'origin' | 'protocol'>,
  onPhone = isPhone,
): boolean {
  if (!URL.canParse(address)) return true;
  const { hostname, origin, protocol } = new URL(address);
  return onPhone ? hostname === app.hostname && protocol === app.protocol : origin === app.origin;
}

/** The phone's own browser, beside the app. */
@Service()
export class Browser {
  open(address: string): void {
    if (!allowed.test(address) || isOwn(address, location)) return;
    // A phone opens outside whatever the app would leave itself for. It may block a new window after a request.
    if (isPhone) location.href = address;
    else window.open(address, '_blank', 'noopener');
  }
}
