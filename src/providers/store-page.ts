import { inject, Service } from '@angular/core';
import { Browser } from '@/platform/browser';
import { platformName } from '@/platform/phone';
import { Global } from '@/providers/global';

/** The app's page in the phone's store, where the user finds its newest version. */
@Service()
export class StorePage {
  private readonly addresses = inject(Global).storeUrl;
  private readonly browser = inject(Browser);

  open(): void {
    this.browser.open(platformName === 'android' ? this.addresses.android : this.addresses.ios);
  }
}
