import { RequestServer } from '@/providers/servers/request-server';

/** A server that is neither the tenant's nor the chat's: it gets the fields of a request, and never the session. */
export abstract class OutsideServer extends RequestServer {
  /** What stands before the name of an operation in its address. */
  protected abstract readonly base: string;

  protected address(operation: string): string {
    return this.base + operation;
  }

  protected envelope(): object {
    return {};
  }
}
