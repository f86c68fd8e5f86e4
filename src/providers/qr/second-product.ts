import { inject, Service } from '@angular/core';
import { Global } from '@/providers/global';
import { OutsideServer } from '@/providers/servers/outside-server';

/** The server of the second web product, which knows nothing of this app's sessions. */
@Service()
export class SecondProduct extends OutsideServer {
  protected readonly base = `${inject(Global).secondProduct}/qr/module001/`;
}
