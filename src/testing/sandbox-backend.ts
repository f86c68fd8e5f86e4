import {
  type HttpBackend,
  HttpErrorResponse,
  type HttpEvent,
  HttpEventType,
  HttpHeaders,
  HttpParams,
  type HttpRequest,
  HttpResponse,
} from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { concatAll, defer, type Observable } from 'rxjs';
import type { Body, Sandbox } from '@sandbox/sandbox';
import { UserChanges } from '@/providers/servers/request-server';

/** What servers call an operation by which the user changes something. */
const changing =
  /\/(add|approve|change|create|delete|edit|groupChat|insert|messageDelete|save|sendMessage|transfer|update)\w*$/i;
/** These go on behind the screens, or change nothing that lists show. */
const silent =
  /\/(addSK|changePassword|insertCalendar|insertlog|saveDevice|saveProfilePhoto|saveQR|saveTracking|updateProfilefor|updateVersion)\w*$/;

/** Also for a test that stops the clock. */
const soon = window.setTimeout.bind(window);

/** Answers every request of a test from its own sandbox. */
export class SandboxBackend implements HttpBackend {
  /** The operations that change something, and were not said to: a list that is on its way would take that back. */
  readonly unsaid: string[] = [];

  /** Those of the app that asks: its last answers may come during the next test. */
  private changes?: UserChanges;

  constructor(private readonly sandbox: Sandbox) {}

  handle(request: HttpRequest<unknown>): Observable<HttpEvent<unknown>> {
    this.changes ??= TestBed.inject(UserChanges);
    return defer(() => this.events(request)).pipe(concatAll());
  }

  private async events(request: HttpRequest<unknown>): Promise<HttpEvent<unknown>[]> {
    const { method, urlWithParams: url, responseType } = request;
    const { status, type, content } = await this.sandbox.respond(method, url, fieldsOf(request.body));
    this.expectChange(new URL(url, this.sandbox.origin).pathname);
    if (status !== 200) throw new HttpErrorResponse({ status, url });
    const file = new Blob([content], { type });
    const headers = new HttpHeaders({ 'Content-Type': type, 'Content-Length': file.size });
    if (method === 'HEAD') return [new HttpResponse({ url, headers })];
    if (responseType === 'text' || responseType === 'json') {
      const text = typeof content === 'string' ? content : await content.text();
      return [new HttpResponse({ url, headers, body: responseType === 'text' ? text : JSON.parse(text || 'null') })];
    }
    return [
      { type: HttpEventType.DownloadProgress, loaded: Math.floor(file.size / 2), total: file.size },
      { type: HttpEventType.DownloadProgress, loaded: file.size, total: file.size },
      new HttpResponse({ url, headers, body: responseType === 'blob' ? file : await file.arrayBuffer() }),
    ];
  }

  private expectChange(operation: string): void {
    if (!changing.test(operation) || silent.test(operation)) return;
    const changes = this.changes!;
    const before = changes.count;
    soon(() => changes.count === before && this.unsaid.push(operation));
  }
}

/** A real server gets a copy, as it comes over the wire. */
function fieldsOf(body: unknown): Body {
  if (body instanceof FormData || body instanceof URLSearchParams) return Object.fromEntries(body);
  if (body instanceof HttpParams) return fieldsOf(new URLSearchParams(body.toString()));
  return JSON.parse(JSON.stringify(body ?? {}));
}
