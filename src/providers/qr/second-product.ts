import { inject, Service } from '@angular/core';
import { Global } from '@/providers/global';
import { RequestServer } from '@/providers/servers/request-server';

/** The server of the second web product, which knows nothing of this app's sessions. */
@Service()
export class SecondProduct extends RequestServer {
  private readonly base = inject(Global).secondProduct;

  protected address(operation: string): string {
    return `${this.base}/qr/module001/${operation}`;
  }

  protected envelope(): object {
    return {};
  }
}
