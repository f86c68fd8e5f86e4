import { afterNextRender, DestroyRef, effect, ElementRef, inject, Injector, Service, signal } from '@angular/core';
import { type FieldTree, submit } from '@angular/forms/signals';
import { NetworkProvider } from '@/platform/network/network';
import { log } from '@/providers/log';
import { Proposal } from '@/providers/forms/proposal';
import { RowChanges } from '@/providers/forms/row-changes';
import { Alike, type Mark, Once, type Way } from '@/providers/forms/once';
import { isEqual } from '@/providers/outbox/item';
import { beforeLeaving } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Refusal } from '@/providers/servers/request-server';
import { Session, SessionEnded } from '@/providers/session/session';
import { type TextPair, texts } from '@/providers/texts/language';

/** Said to a user who has left a screen before it could send what they wanted. */
export const leftWords: TextPair = ['Not sent: the screen was closed.', 'မပို့ရသေးပါ။ မျက်နှာပြင်ကို ပိတ်လိုက်ပါသည်။'];

/** Said when an answer is lost, and nobody can say what has become of it. */
export const unknownWords: TextPair = ['It may be saved. Press again to find out.', 'သိမ်းပြီးဖြစ်နိုင်ပါသည်။ သိရှိရန် ထပ်နှိပ်ပါ။'];

/** The same, to somebody who has left the screen. */
export const unseenWords: TextPair = ['It may be saved. Please look at its list.', 'သိမ်းပြီးဖြစ်နိုင်ပါသည်။ စာရင်းတွင် ကြည့်ပါ။'];

/** How long a user waits without a word, in milliseconds. A silent server counts as out of reach only after a minute. */
const silence = 15_000;

/** A server's answer to something that it was asked to save. */
interface ServerVerdict {
  state: boolean;
  /** Its words. */
  msgDesc: string;
  /** Tells the new thing from all others, where the server says so. */
  key?: Mark;
}

/** A new thing as the server has it: what was sent, which may be older than what is typed now. */
export interface Made<B> {
  sent: B;
  key?: Mark;
}

/** How it stands with what was to be saved. */
export interface Outcome<B> extends ServerVerdict {
  /** What is there is older than what is typed. */
  isOlder?: boolean;
  /** Others have decided on it meanwhile, so it was not sent. */
  isDecided?: boolean;
  /** The new thing, if it was one. */
  made?: Made<B>;
}

export interface Save {
  /** The number of the request, for support. */
  callSite: number | '';
  /** Said once it is saved, in place of the server's words; empty for a step after which its form goes on. */
  done?: string;
  /** Has the lists read again that show such things: after an answer, and when the form is left without one. */
  tell?: (isSaved: boolean) => void;
}

/** How a server keeps things of one kind, for the form that makes and changes them. */
export interface Kept<R, B extends object> {
  /** All rows among which the thing stands that was sent; without one, the thing that the form was opened with. */
  rows(sent?: B): Promise<readonly R[]>;
  /**
   * Tells a row from all others: its `syskey`, or else its place among those that are equal, where a new thing shows as
   * one more.
   */
  key?(row: R, place?: number): Mark;
  /** Whether a row holds what was sent, whatever its key. */
  isSame(row: R, sent: B): boolean;
  /** True where a thing is no longer among the rows once its change is made. */
  leaves?: boolean;
  send(body: B): Promise<ServerVerdict>;
}

export interface Change<R, B> extends Save {
  /** The thing as the form was opened with it; none for a new one. */
  stored?: R;
  /**
   * Whether others have made something of it that this change would undo, such as a decision. A change of the user's own
   * that has arrived `earlier`, as it was sent, is no such thing.
   */
  isDecided?(now: R, earlier?: B): boolean;
  /** Said then, where it is something else than a request. */
  decided?: string;
  /** True for a form that decides: with what others have decided, it has nothing more to do. */
  endsDecided?: boolean;
}

/** What a screen saves, deletes or sends: one thing at a time, and nothing more once the user has left. */
@Service({ autoProvided: false })
export class Saving {
  private readonly injector = inject(Injector);
  private readonly network = inject(NetworkProvider);
  private readonly overlays = inject(Overlays);
  private readonly proposal = inject(Proposal, { optional: true });
  private readonly screen = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly session = inject(Session);

  private readonly leaving = new AbortController();
  private readonly underWay = signal(false);
  private readonly needed = new Set<Promise<unknown>>();
  /** Whether the phone has had a network since the latest press, and whether who pressed is still signed in. */
  private hadNetwork = this.network.watch();
  private isThere = this.session.asker();
  private readonly once = new Once<object>(() => this.hadNetwork());
  private readonly changes = new RowChanges(this.once);
  private tellLists?: () => void;

  private readonly textData = texts({
    left: leftWords,
    slow: ['Still sending. The network is slow.', 'ပို့နေဆဲဖြစ်သည်။ အင်တာနက် နှေးနေပါသည်။'],
    notSaved: ['Not saved.', 'မသိမ်းရသေးပါ။'],
    unknown: unknownWords,
    unseen: unseenWords,
    alike: [
      'One like this is there already. Press again to save another one.',
      'ဤကဲ့သို့တစ်ခု ရှိပြီးဖြစ်ပါသည်။ နောက်တစ်ခုသိမ်းရန် ထပ်နှိပ်ပါ။',
    ],
    gone: ['Not saved: it is no longer there.', 'သိမ်း၍ မရပါ။ မရှိတော့ပါ။'],
    decided: ['Not saved: the request has been decided meanwhile.', 'သိမ်း၍ မရပါ။ ဤတောင်းဆိုချက်ကို ဆုံးဖြတ်ပြီးဖြစ်ပါသည်။'],
    savedBefore: ['Saved, but your last changes are not in it yet.', 'သိမ်းပြီးပါပြီ။ သို့သော် နောက်ဆုံး ပြင်ဆင်ချက်များ မပါသေးပါ။'],
  });

  /** True from the press of a button to the end of what it does. */
  readonly isBusy = this.underWay.asReadonly();

  /** True while nobody knows whether the server has what was made. */
  get isOpen(): boolean {
    return !!this.once.open;
  }

  /** As `isOpen`, unless the last look has not found it. */
  get mayBeThere(): boolean {
    return this.once.mayBeThere;
  }

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.leaving.abort();
      if (this.isOpen) this.tellLists?.();
    });
  }

  /**
   * Does what a button asks, unless something is under way. A work of several steps calls `left.throwIfAborted()` before
   * a further one that is not to happen without its screen.
   */
  run<T>(work: (left: AbortSignal) => Promise<T>): Promise<T | undefined> {
    return this.session.stay(this.runAlone(work));
  }

  private async runAlone<T>(work: (left: AbortSignal) => Promise<T>): Promise<T | undefined> {
    if (this.underWay()) return undefined;
    this.underWay.set(true);
    this.proposal?.isTaken.set(true);
    this.hadNetwork = this.network.watch();
    this.isThere = this.session.asker();
    const left = this.leaving.signal;
    const waiting = setInterval(() => this.tellSlow(), silence);
    try {
      await Promise.allSettled(this.needed);
      this.throwIfGone();
      return await work(left);
    } catch (failure) {
      log.info('Nothing was saved', failure);
      if (!this.isThere() || failure instanceof SessionEnded) return undefined;
      await (left.aborted ? this.overlays.toast(this.textData().left) : this.overlays.refusal(''));
      return undefined;
    } finally {
      clearInterval(waiting);
      this.underWay.set(false);
    }
  }

  /** Does `run` with a form that has no fault; otherwise the user sees the first one. */
  async submit<T>(fields: FieldTree<unknown>, work: (left: AbortSignal) => Promise<T>): Promise<T | undefined> {
    const answer = await this.run(async (left) => {
      let given: T | undefined;
      await submit(fields, async () => void (given = await work(left)));
      return given;
    });
    if (!answer) this.showRefusal();
    const isFree = fields().invalid() || (this.proposal?.isDayFixed() && !this.once.mayBeThere);
    if (isFree) this.proposal?.isTaken.set(false);
    return answer;
  }

  /** Brings the first refusal into view, which may stand above what the user has filled in last. */
  showRefusal(): void {
    if (this.leaving.signal.aborted) return;
    // Ionic keeps an empty one in each of its fields.
    const isTold = ({ textContent }: Element) => !!textContent?.trim();
    const show = () =>
      [...this.screen.querySelectorAll('[role=alert]')].find(isTold)?.scrollIntoView({ block: 'center' });
    afterNextRender(show, { injector: this.injector });
  }

  /** Has the next save wait for something, such as a picture that is still being prepared. */
  async waitFor<T>(work: Promise<T>): Promise<T> {
    this.needed.add(work);
    return work.finally(() => this.needed.delete(work));
  }

  /**
   * Has a server make something, and only once: after a lost answer it looks whether the thing is there, and again before
   * every later try. The user has been told how it stands; there is an outcome once the form has nothing more to do.
   */
  save<B extends object>(body: B, way: Way<B, ServerVerdict>, telling: Save): Promise<Outcome<B> | undefined> {
    return this.told(telling, async () => {
      const deliver = () => this.once.deliver(body, way, this.throwIfGone);
      const isOlder = (answer: object) => 'found' in answer && !isEqual(answer.found as object, body);
      let answer = await deliver();
      // What can only be there or not may follow an earlier one; a second new thing would stand beside the first.
      if (!way.before && isOlder(answer)) answer = await deliver();
      if (!('found' in answer)) return { ...answer, made: { sent: body, key: answer.key } };
      const made = { sent: answer.found as B, key: answer.mark };
      return { state: true, msgDesc: '', isOlder: isOlder(answer), made };
    });
  }

  /**
   * As `save`, for one of the things that a server keeps in rows: a new one is the one that was not there before, and a
   * change is made to the thing as it is `now`.
   */
  async saveRow<R extends object, B extends object>(
    { key = syskeyOf, ...kept }: Kept<R, B>,
    fill: (now?: R) => B,
    { stored, isDecided, decided = this.textData().decided, ...telling }: Change<R, B>,
  ): Promise<Outcome<B> | undefined> {
    if (stored) {
      const words = { gone: this.textData().gone, decided };
      const original = { stored, isDecided, words };
      return this.told(telling, () => this.changes.make({ ...kept, key }, fill, original, this.throwIfGone));
    }
    const { rows, isSame, send } = kept;
    let hadRows = false;
    const look = async (sent: B) => {
      const listed = await rows(sent);
      // A server that has got busy since may answer without rows, and without a word.
      if (hadRows && listed.length === 0) throw new Error('No row is there any more');
      hadRows = listed.length > 0;
      return listed.filter((row) => isSame(row, sent)).map(key);
    };
    return this.save(fill(), { send, look, before: look }, telling);
  }

  /**
   * Finds out whether what has left without an answer is there, for a form that sends it no more. `missing` is said when it
   * is not.
   */
  lookFor<B extends object>(missing: string, telling: Save): Promise<Outcome<B> | undefined> {
    return this.told(telling, async () => {
      const last = await this.once.giveUp();
      if (!last) return { state: false, msgDesc: missing };
      return { state: true, msgDesc: '', made: { sent: last.found as B, key: last.mark } };
    });
  }

  /** Fails once the user has gone, from the form or from their session. */
  private readonly throwIfGone = (): void => {
    this.leaving.signal.throwIfAborted();
    if (!this.isThere()) throw new SessionEnded();
  };

  /** Says how it stands: what nobody knows is not told as "Not saved.". */
  private async told<B>(
    { callSite, done, tell, endsDecided }: Save & { endsDecided?: boolean },
    work: () => Promise<Outcome<B>>,
  ): Promise<Outcome<B> | undefined> {
    const left = this.leaving.signal;
    this.throwIfGone();
    this.tellLists = () => tell?.(false);
    try {
      const outcome = await work();
      const { state, msgDesc, isOlder, isDecided } = outcome;
      tell?.(state);
      if (!state) await this.overlays.refusal(msgDesc, 5000);
      else if (isOlder) void this.overlays.toast(this.textData().savedBefore, 5000);
      else if (done !== '') void this.overlays.saved(done ?? msgDesc);
      return state || (isDecided && endsDecided) ? outcome : undefined;
    } catch (failure) {
      if (failure === left.reason || failure instanceof SessionEnded) throw failure;
      if (failure instanceof Refusal) await this.overlays.refusal(failure.message, 5000);
      else if (!(failure instanceof Alike)) await this.overlays.networkFailure(failure, callSite);
      if (left.aborted && this.isOpen) tell?.(false);
      await this.overlays.toast(this.standing(failure), 5000);
      return undefined;
    }
  }

  private standing(failure: unknown): string {
    const { notSaved, unknown, unseen, alike } = this.textData();
    if (failure instanceof Alike) return alike;
    if (!this.once.mayBeThere) return notSaved;
    return this.leaving.signal.aborted ? unseen : unknown;
  }

  /** Says that it takes long, unless the screen's spinner does. */
  private tellSlow(): void {
    if (this.leaving.signal.aborted || this.screen.querySelector('app-busy-spinner [role=status]')) return;
    void this.overlays.toast(this.textData().slow, 5000);
  }
}

function syskeyOf(row: object, place = 0): Mark {
  return (row as { syskey?: Mark }).syskey ?? place;
}

/**
 * Asks before the user leaves a form that holds what they have not saved, or is just being saved. The question closes
 * with the form, and when that has its answer.
 */
export function keepWritten(isWritten: () => boolean | undefined): void {
  const overlays = inject(Overlays);
  const saving = inject(Saving, { optional: true });
  const textData = texts({
    ask: ['Leave without saving?', 'မသိမ်းဘဲ ထွက်မည်လား?'],
    sending: ['Still sending. Leave all the same?', 'ပို့နေဆဲဖြစ်သည်။ ထွက်မည်လား?'],
    stay: ['No', 'မထွက်ပါ'],
    leave: ['Yes', 'ထွက်မည်'],
  });
  let answered = new AbortController();
  if (saving) effect(() => saving.isBusy() || answered.abort());
  beforeLeaving(async (gone) => {
    const isSending = saving?.isBusy();
    if (!isSending && !isWritten()) return true;
    answered = new AbortController();
    gone.addEventListener('abort', () => answered.abort());
    const { ask, sending, stay, leave } = textData();
    const question = { title: isSending ? sending : ask, until: answered.signal };
    return (await overlays.alert(question, [stay, leave])) === leave;
  });
}
