import {
  type HttpBackend,
  HttpErrorResponse,
  type HttpEvent,
  type HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { defer, type Observable, of } from 'rxjs';
import { type Body, type Reply, type Sandbox, Unreachable } from '../../sandbox/sandbox';

/** Answers every request of a test from its own sandbox. */
export class SandboxBackend implements HttpBackend {
  constructor(private readonly sandbox: Sandbox) {}

  handle(request: HttpRequest<unknown>): Observable<HttpEvent<unknown>> {
    return defer(() => {
      const answer = this.answer(request);
      const body = request.responseType === 'text' ? JSON.stringify(answer) : answer;
      return of(new HttpResponse({ status: 200, url: request.url, body }));
    });
  }

  private answer({ urlWithParams: url, body }: HttpRequest<unknown>): Reply {
    const path = url.slice(new URL(url).origin.length);
    try {
      // A real server gets a copy and answers with one.
      const answer =
        body instanceof FormData
          ? this.sandbox.upload(path, body.get('file') as File)
          : this.sandbox.handle(path, structuredClone((body ?? {}) as Body));
      return structuredClone(answer);
    } catch (failure) {
      if (!(failure instanceof Unreachable)) throw failure;
      throw new HttpErrorResponse({ status: failure.status, url });
    }
  }
}
