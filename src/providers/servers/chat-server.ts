import { inject, Service } from '@angular/core';
import { Global } from '@/providers/global';
import { RequestServer } from '@/providers/servers/request-server';

/** The request interface of the chat server, one for all tenants: "serviceChat/updateProfileforupdate". */
@Service()
export class ChatServer extends RequestServer {
  private readonly base = inject(Global).msgLink;

  protected address(operation: string): string {
    return this.base + operation;
  }

  protected envelope(): object {
    const user = this.session.user();
    return user ? { sessionID: user.sessionID } : {};
  }
}
