import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { inject, type WritableSignal } from '@angular/core';
import { firstValueFrom, type Observable, throwError, timeout } from 'rxjs';
import { NetworkProvider } from '@/platform/network';
import { log } from '@/providers/log';
import { Overlays } from '@/providers/overlays';
import { Session, SessionEnded } from '@/providers/session';
import type { ServiceReply } from '@/records/session';

/** How long a server may take before it counts as out of reach. */
const patience = 60_000;

/** How a request that the user waits for shows itself. */
export interface Asking {
  /** The number of this request in the network-failure toast; without one, nothing is said. */
  callSite?: number | '';
  /** True while the request is under way. */
  busy?: WritableSignal<boolean>;
  /** Says nothing without a network: the screen shows what it has stored. */
  quietOffline?: boolean;
}

/**
 * A server that takes requests as JSON and answers in JSON. What the user waits for is done by `ask` or fetched by
 * `read`, which tell them when it fails; `post` leaves that to the caller.
 */
export abstract class RequestServer {
  private readonly http = inject(HttpClient);
  private readonly network = inject(NetworkProvider);
  private readonly overlays = inject(Overlays);
  protected readonly session = inject(Session);

  /** The full address of an operation. */
  protected abstract address(operation: string): string;

  /** The fields that every request of the signed-in user carries. */
  protected abstract envelope(): object;

  /** Posts an operation; fails when the server cannot be reached. Fields given here win over the envelope's. */
  post<R = ServiceReply>(operation: string, fields: object = {}): Promise<R> {
    return this.send<R>(operation, { ...this.envelope(), ...fields });
  }

  /** Posts exactly the given fields. */
  send<R = ServiceReply>(operation: string, body: object): Promise<R> {
    return this.exchange(operation, body, this.http.post<R>(this.address(operation), body));
  }

  /**
   * Has the server do something. There is a reply once it is done; otherwise the user has been told why not: by the
   * `refusal`, or else in the server's own words. Some replies have no `state`.
   */
  async ask<R = ServiceReply>(
    operation: string,
    fields: object,
    { refusal, ...asking }: Asking & { refusal?: string },
  ): Promise<R | undefined> {
    const reply = await this.read<R & Partial<ServiceReply>>(operation, fields, asking);
    if (reply?.state ?? true) return reply;
    const message = refusal ?? reply?.msgDesc;
    if (message) await this.overlays.toast(message);
    return undefined;
  }

  /** Fetches something. The reply counts whatever its `state` says; without one, the user has been told. */
  read<R>(operation: string, fields: object, asking: Asking): Promise<R | undefined> {
    return this.waitFor(this.post<R>(operation, fields), asking);
  }

  /** As `read`, for an operation that takes its fields in the address. */
  get<R>(operation: string, fields: Record<string, string>, asking: Asking): Promise<R | undefined> {
    const query = new URLSearchParams({ ...this.envelope(), ...fields });
    const answer = this.http.get<R>(this.address(`${operation}?${query}`));
    return this.waitFor(this.exchange(operation, fields, answer), asking);
  }

  private async waitFor<R>(reply: Promise<R>, { callSite, busy, quietOffline }: Asking): Promise<R | undefined> {
    busy?.set(true);
    try {
      return await reply;
    } catch (failure) {
      const silent = callSite === undefined || (quietOffline && !this.network.checkNetwork());
      if (!silent) await this.overlays.networkFailure(failure, callSite);
      return undefined;
    } finally {
      busy?.set(false);
    }
  }

  private async exchange<R>(operation: string, fields: object, request: Observable<R>): Promise<R> {
    const isWaiting = this.session.asker();
    log.request(operation, fields);
    const outOfReach = () => throwError(() => new HttpErrorResponse({ status: 0, statusText: 'No answer in time' }));
    const answer = request.pipe(timeout({ each: patience, with: outOfReach }));
    const [result] = await Promise.allSettled([firstValueFrom(answer)]);
    if (!isWaiting()) throw new SessionEnded();
    if (result.status === 'rejected') throw result.reason;
    log.response(operation, result.value);
    return result.value;
  }
}
