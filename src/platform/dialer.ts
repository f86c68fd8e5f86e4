import { Service } from '@angular/core';

/** The phone's dialer. It shows the number, and the user starts the call. */
@Service()
export class Dialer {
  dial(number: string): void {
    if (number.trim()) location.href = `tel:${encodeURIComponent(number.trim())}`;
  }
}
