import { HttpClient, HttpErrorResponse, HttpEventType } from '@angular/common/http';
import { inject, Service, type WritableSignal } from '@angular/core';
import { filter, firstValueFrom, map, retry, throwError, timeout } from 'rxjs';
import { FileTransfer } from '@/platform/files/file-transfer';
import { AppLife } from '@/platform/app-life';
import { breath } from '@/platform/breath';
import { NetworkProvider } from '@/platform/network/network';
import { replyPatience } from '@/platform/network/replies';
import { isPhone } from '@/platform/phone';
import { log } from '@/providers/log';
import { onDemand } from '@/providers/on-demand';
import { Overlays } from '@/providers/screens/overlays';
import { Session, SessionEnded, throwIfEnded } from '@/providers/session/session';
import { serviceReply } from '@/records/account/session';
import { anything, flag, optional, parseJson, type Reader, reader, record, text } from '@/records/reader';

/** Fields that travel in the address. One that its server wants written otherwise comes `encoded` already. */
export type Query = Record<string, string | number | { encoded: string }>;

/** What a request expects back. */
export interface Expecting<R> {
  /** Reads the reply. One that it can't read, such as null or a page of HTML, is a failure. */
  reply: Reader<R>;
  query?: Query;
  /** True where the user changes what lists show: those on their way are read again. `change` and `perform` say so. */
  changes?: boolean;
  /** True for a question that does no harm when it reaches its server twice. */
  mayResend?: boolean;
  /** True for a look whether something is there: it takes for none what some servers say in place of an empty list. */
  isLook?: boolean;
}

/** The number of a request in the network-failure toast. Where it is missing, nothing is said. */
export type CallSite = number | '';

/** How a request that the user waits for shows itself. */
export interface Asking {
  callSite?: CallSite;
  /** True while the request is under way. */
  busy?: WritableSignal<boolean>;
  /** Says nothing without a network: the screen shows what it has stored. */
  quietOffline?: boolean;
  /** Tells which failures count as an empty answer. Nothing is said of them. */
  forgives?: (failure: unknown) => boolean;
}

/** How rows are asked for. */
export interface AskingRows extends Asking, Pick<Expecting<unknown>, 'isLook'> {
  /** Whether they are asked for again where the user has changed something meanwhile: always, unless it says no. */
  mayRepeat?: () => boolean;
}

/** How a server tells that it has done something, and what the user reads when it has not. */
export interface Doing<R> {
  /** For an operation that answers otherwise than by a true `state`. */
  isDone?: (reply: R) => boolean;
  /** Said in place of the server's own words. */
  refusal?: string;
  /** True for a save that nobody would see otherwise: the user is told that it is done. */
  tellsSaved?: boolean;
  /** Said by the method: `perform` changes something, `inquire` does not. */
  changes?: never;
}

const verdict = record({ state: optional(flag), error: anything, msgDesc: text });

/** Whether a server tells of a fault of its own in place of an answer. */
export function tellsError(reply: unknown): boolean {
  return Boolean(verdict(reply).error);
}

/**
 * Marks an operation whose reply tells nothing: any will do but a refusal, a fault or what no server of ours has
 * written, such as the page on which a network asks its users to sign in.
 */
export const saysNothing = {
  reply: reader(
    (value) => {
      const { state, msgDesc } = verdict(value);
      return { state: state ?? (value !== false && !tellsError(value)), msgDesc };
    },
    (value) => (typeof value === 'object' ? value !== null : !/^\s*(<|$)/.test(text(value))),
  ),
};

/** A server has answered a question for rows, and said no. Its message are the server's words, if it has any. */
export class Refusal extends Error {}

/** Takes a refusal for an answer: `read(…).catch(refused)`. Whatever else went wrong is none. */
export function refused(failure: unknown): Refusal {
  if (failure instanceof Refusal) return failure;
  throw failure;
}

const foundNothing =
  /\b(no|not|nothing|none)\b.*\bfound\b|\bno (data|records?|results?)\b|(ဒေတာ|အချက်အလက်|မှတ်တမ်း|စာရင်း)\s*မရှိ|မတွေ့/i;

/** Whether a server's words in place of rows say that there are none. Others, such as "No connection", leave that open. */
function tellsNone({ message }: Refusal): boolean {
  return foundNothing.test(message);
}

/**
 * Reads a reply in whose place a server may refuse, which is a `Refusal`, and not an empty answer. Without a word, or
 * beside a list, a false `state` is how some operations say that there are no rows; `inAnyState` marks the replies in
 * which it always is an answer.
 */
export function refusable<R>(reply: Reader<R>): Reader<R> {
  const refusalOf = (value: unknown) => {
    const { state, error, msgDesc } = verdict(value);
    const words = msgDesc.trim();
    return error || (state === false && words && !reply.bringsList(value)) ? new Refusal(words) : undefined;
  };
  return reader(
    (value) => {
      const refusal = refusalOf(value);
      if (refusal) throw refusal;
      return reply(value);
    },
    (value) => !!refusalOf(value) || reply.fits(value),
    reply.bringsList,
  );
}

/** How often the user has changed something on a server. */
@Service()
export class UserChanges {
  count = 0;
}

/** The length of a reply of thousands of rows. */
const longReply = 100_000;

/**
 * A server that takes requests as JSON and answers in JSON. What the user waits for is done by `perform` or fetched by
 * `read`, which tell them when it fails; `post` leaves that to the caller. Whoever has left gets no answer: every way of
 * asking fails then with `SessionEnded`. Only who was not signed in yet, and has turned to another tenant, gets nothing.
 */
export abstract class RequestServer {
  private readonly appLife = inject(AppLife);
  private readonly changes = inject(UserChanges);
  private readonly files = inject(FileTransfer);
  private readonly http = inject(HttpClient);
  private readonly network = inject(NetworkProvider);
  private readonly overlays = inject(Overlays);
  protected readonly session = inject(Session);
  private readonly sessionCheck = onDemand(() =>
    import('@/providers/session/session-check').then((m) => m.SessionCheck),
  );
  /** Several looks may wait for the same answer. */
  private readonly check = this.session.single<boolean>();

  /** The full address of an operation. */
  protected abstract address(operation: string): string;

  /** The fields that every request of the signed-in user carries. */
  protected abstract envelope(): object;

  /** Posts an operation; fails when there is no reply to read. Fields given here win over the envelope's. */
  post<R>(operation: string, fields: object, expecting: Expecting<R>): Promise<R> {
    return this.send(operation, { ...this.envelope(), ...fields }, expecting);
  }

  /** As `post`, for what the user makes, changes or deletes. */
  change<R>(operation: string, fields: object, expecting: Expecting<R>): Promise<R> {
    return this.post(operation, fields, { ...expecting, changes: true });
  }

  /** Posts exactly the given fields. */
  send<R>(operation: string, body: object, expecting: Expecting<R>): Promise<R> {
    return this.exchange('POST', operation, body, expecting);
  }

  /** Has the server do something. There is a reply once it is done; otherwise the user has been told why not. */
  perform<R>(operation: string, fields: object, doing: Expecting<R> & Asking & Doing<R>): Promise<R | undefined> {
    return this.judge(operation, fields, doing, true);
  }

  /** As `perform`, for a question that is answered likewise: nothing changes by it. */
  inquire<R>(operation: string, fields: object, doing: Expecting<R> & Asking & Doing<R>): Promise<R | undefined> {
    return this.judge(operation, fields, doing, false);
  }

  private async judge<R>(
    operation: string,
    fields: object,
    { isDone = (reply) => serviceReply(reply).state, refusal, tellsSaved, ...asking }: Expecting<R> & Asking & Doing<R>,
    changes: boolean,
  ): Promise<R | undefined> {
    const reply = await this.read(operation, fields, { ...asking, changes });
    if (reply === undefined) return undefined;
    if (isDone(reply)) {
      if (tellsSaved) void this.overlays.saved(serviceReply(reply).msgDesc);
      return reply;
    }
    await this.session.stay(this.overlays.refusal(refusal ?? serviceReply(reply).msgDesc));
    return undefined;
  }

  /** Fetches something. The reply counts whatever its `state` says; without one, the user has been told. */
  read<R>(operation: string, fields: object, asking: Expecting<R> & Asking): Promise<R | undefined> {
    return this.waitFor(this.post(operation, fields, asking), asking);
  }

  /**
   * Fetches rows, as `read`; fails with a `Refusal` where the server says no in their place. An answer from before a
   * change that the user has made meanwhile would take that back: it is asked for again.
   */
  async readRows<R>(
    operation: string,
    fields: object,
    { mayRepeat = () => true, ...asking }: Expecting<R> & AskingRows,
  ): Promise<R | undefined> {
    const reply = refusable(asking.reply);
    for (;;) {
      const before = this.changes.count;
      const answer = await this.read(operation, fields, { ...asking, reply, mayResend: true });
      if (answer === undefined || before === this.changes.count || !mayRepeat()) return answer;
    }
  }

  /** As `readRows`, for a screen without a list that would say the refusal: the user is told it here. */
  async readOrTell<R>(operation: string, fields: object, asking: Expecting<R> & Asking): Promise<R | undefined> {
    try {
      return await this.readRows(operation, fields, asking);
    } catch (failure) {
      await this.session.stay(this.overlays.refusal(refused(failure).message));
      return undefined;
    }
  }

  /** Sends a file, as the form field "file"; fails when there is no reply to read. */
  upload<R>(operation: string, file: File, expecting: Expecting<R>): Promise<R> {
    const address = this.address(operation) + queryText(expecting.query);
    return this.answered(operation, file.name, expecting, this.files.upload(address, file));
  }

  /** As `post`, for an operation that takes its fields in the address and no body. */
  fetch<R>(operation: string, fields: Query, expecting: Expecting<R>): Promise<R> {
    // The given fields keep their order, and win over the envelope's.
    const query = { ...fields, ...this.envelope(), ...fields };
    return this.exchange('GET', operation, undefined, { ...expecting, query });
  }

  /** As `read`, for such an operation. */
  get<R>(operation: string, fields: Query, asking: Expecting<R> & Asking): Promise<R | undefined> {
    return this.waitFor(this.fetch(operation, fields, asking), asking);
  }

  private waitFor<R>(answer: Promise<R>, asking: Expecting<R> & Asking): Promise<R | undefined> {
    return this.session.stay(this.orTold(answer, asking));
  }

  private async orTold<R>(
    answer: Promise<R>,
    { reply, callSite, busy, quietOffline, forgives }: Expecting<R> & Asking,
  ): Promise<R | undefined> {
    busy?.set(true);
    try {
      return await answer;
    } catch (failure) {
      if (forgives?.(failure)) return reply(undefined);
      if (failure instanceof Refusal) throw failure;
      const silent = callSite === undefined || (quietOffline && !this.network.checkNetwork());
      if (!silent) await this.overlays.networkFailure(failure, callSite);
      return undefined;
    } finally {
      busy?.set(false);
    }
  }

  private exchange<R>(
    method: 'GET' | 'POST',
    operation: string,
    body: object | undefined,
    expecting: Expecting<R>,
  ): Promise<R> {
    const { query, mayResend } = expecting;
    const outOfReach = () => throwError(() => new HttpErrorResponse({ status: 0, statusText: 'No answer in time' }));
    const isWaiting = this.session.asker();
    let begun = Date.now();
    // Connections die while the phone sleeps: what is asked on one that has fails at once, and so may the next.
    const onceMore = async (failure: HttpErrorResponse) => {
      const hasDied = failure.status === 0 && (Date.now() - begun < 3000 || this.appLife.wasAwaySince(begun));
      if (!isPhone || !mayResend || !hasDied || !this.network.checkNetwork()) throw failure;
      await this.appLife.shown();
      if (!isWaiting()) throw failure;
      begun = Date.now();
    };
    const answer = this.http
      .request(method, this.address(operation) + queryText(query), {
        body,
        responseType: 'text',
        observe: 'events',
        // A reply that still arrives is waited for, however slow it is.
        reportDownloadProgress: !isPhone,
      })
      .pipe(
        retry({ count: 3, delay: onceMore }),
        timeout({ each: replyPatience, with: outOfReach }),
        filter((event) => event.type === HttpEventType.Response),
        map(({ body: reply }) => reply ?? ''),
      );
    return this.answered(operation, body ?? query, expecting, firstValueFrom(answer));
  }

  /** Every reply comes through here: who has gone gets none, and what can't be read is a failure. */
  private async answered<R>(
    operation: string,
    sent: unknown,
    expecting: Expecting<R>,
    answer: Promise<string>,
  ): Promise<R> {
    const isWaiting = this.session.asker();
    log.request(operation, sent);
    const [result] = await Promise.allSettled([answer]);
    const isLong = result.status === 'fulfilled' && result.value?.length > longReply;
    if (isLong) await breath();
    if (expecting.changes) this.changes.count++;
    if (!isWaiting()) throw new SessionEnded();
    if (result.status === 'rejected') throw result.reason;
    const value = replyValue(result.value);
    log.response(operation, value);
    if (!expecting.reply.fits(value)) throw new Error(`The reply to ${operation} can't be read`);
    const read = await this.session.stay(this.readReply(value, expecting));
    // Drawing takes its own time.
    if (isLong) await breath();
    if (!isWaiting()) throw new SessionEnded();
    return read;
  }

  /** Some servers have words in place of an empty list, which read like a refusal. A look believes them while the session holds. */
  private async readReply<R>(value: unknown, { reply, isLook }: Expecting<R>): Promise<R> {
    try {
      return reply(value);
    } catch (failure) {
      const maySayNone = isLook && tellsNone(refused(failure)) && !tellsError(value);
      const holds = async () => (await this.sessionCheck()).holds();
      if (!maySayNone || !(await this.check.run(holds).catch(throwIfEnded))) throw failure;
      return reply(undefined);
    }
  }
}

/** What the body of a reply holds: its JSON, else its plain text; null when it is empty, which phones write as `""`. */
export function replyValue(body: string | null): unknown {
  try {
    const value = parseJson(body || 'null');
    return value === '' ? null : value;
  } catch {
    return body;
  }
}

/** Fields as the end of an address. A blank is "%20": not every server reads a "+" as one. */
export function queryText(query: Query = {}): string {
  const fields = Object.entries(query).map(
    ([name, value]) => `${name}=${typeof value === 'object' ? value.encoded : encodeURIComponent(value)}`,
  );
  return fields.length > 0 ? `?${fields.join('&')}` : '';
}
