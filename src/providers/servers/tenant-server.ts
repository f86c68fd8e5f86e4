import { Service } from '@angular/core';
import { RequestServer } from '@/providers/servers/request-server';

/** The request interface of the chosen tenant's server. Operations go by area and name: "serviceLeave/getDuration". */
@Service()
export class TenantServer extends RequestServer {
  protected address(operation: string): string {
    return `${this.session.tenant().urlname}/module001/${operation}`;
  }

  protected envelope(): object {
    const user = this.session.user();
    return {
      domain: this.session.tenant().domain,
      ...(user && { sessionID: user.sessionID, empSK: user.empSK, fcmtoken: '' }),
    };
  }
}
