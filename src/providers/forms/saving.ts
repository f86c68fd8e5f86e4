import { afterNextRender, DestroyRef, ElementRef, inject, Injector, Service, signal } from '@angular/core';
import { type FieldTree, submit } from '@angular/forms/signals';
import { log } from '@/providers/log';
import { type Found, Once, type Way } from '@/providers/outbox/once';
import { beforeLeaving } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session, SessionEnded } from '@/providers/session/session';
import { type TextPair, texts } from '@/providers/texts/language';

/** Said to a user who has left a screen before it could send what they wanted. */
export const leftWords: TextPair = ['Not sent: the screen was closed.', 'မပို့ရသေးပါ။ မျက်နှာပြင်ကို ပိတ်လိုက်ပါသည်။'];

/** How long a user waits without a word, in milliseconds. A silent server counts as out of reach only after a minute. */
const silence = 15_000;

/** A server's answer to something that it was asked to save. */
interface Verdict {
  state: boolean;
  /** Its words. */
  msgDesc: string;
}

interface Save {
  /** The number of the request, for support. */
  callSite: number | '';
  /** True for a change of something that is there already. */
  isChange?: boolean;
  /** Said once it is saved, in place of the server's words. */
  done?: string;
}

/** What a screen saves, deletes or sends: one thing at a time, and nothing more once the user has left. */
@Service({ autoProvided: false })
export class Saving {
  private readonly injector = inject(Injector);
  private readonly overlays = inject(Overlays);
  private readonly screen = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly session = inject(Session);

  private readonly leaving = new AbortController();
  private readonly underWay = signal(false);
  private readonly needed = new Set<Promise<unknown>>();
  private readonly once = new Once<object>();

  private readonly textData = texts({
    left: leftWords,
    slow: ['Still sending. The network is slow.', 'ပို့နေဆဲဖြစ်သည်။ ကွန်ရက်နှေးနေပါသည်။'],
    notSaved: ['Not saved.', 'မသိမ်းရသေးပါ။'],
    savedBefore: [
      'Saved as it was before your last changes. Open it to make them.',
      'နောက်ဆုံးမပြင်မီ အတိုင်း သိမ်းပြီးပါပြီ။ ပြင်ရန် ပြန်ဖွင့်ပါ။',
    ],
  });

  /** True from the press of a button to the end of what it does. */
  readonly isBusy = this.underWay.asReadonly();

  /** True while nobody knows whether the server has what was made. */
  get isOpen(): boolean {
    return this.once.isOpen;
  }

  constructor() {
    inject(DestroyRef).onDestroy(() => this.leaving.abort());
  }

  /**
   * Has a server make something, and only once: after a lost answer it looks whether the thing is there, and again before
   * every later try. Without it the user has been told; the number tells support which request it was.
   */
  async make<A extends object>(
    body: object,
    way: Way<object, A>,
    callSite: number | '',
  ): Promise<A | Found<object> | undefined> {
    const left = this.leaving.signal;
    const look = async (sent: object) => {
      const isThere = await way.look(sent);
      // It would be sent next.
      if (!isThere) left.throwIfAborted();
      return isThere;
    };
    left.throwIfAborted();
    try {
      return await this.once.deliver(body, { ...way, look });
    } catch (failure) {
      if (failure instanceof SessionEnded) return undefined;
      if (failure === left.reason) throw failure;
      await this.overlays.networkFailure(failure, callSite);
      await this.overlays.toast(this.textData().notSaved, 5000);
      return undefined;
    }
  }

  /** As `make`, for what a server accepts or refuses. True once it is there; the user has been told how it stands. */
  async save(body: object, way: Way<object, Verdict>, { callSite, isChange, done }: Save): Promise<boolean> {
    let answer = await this.make(body, way, callSite);
    // A change may follow an earlier one; a second new thing would stand beside the first.
    if (isChange && answer && isOlder(answer, body)) answer = await this.make(body, way, callSite);
    if (!answer) return false;
    if ('state' in answer && !answer.state) {
      await this.overlays.refusal(answer.msgDesc, 5000);
      return false;
    }
    if (isOlder(answer, body)) void this.overlays.toast(this.textData().savedBefore, 5000);
    else void this.overlays.saved(done ?? ('state' in answer ? answer.msgDesc : ''));
    return true;
  }

  /** Has the next save wait for something, such as a picture that is still being prepared. */
  async waitFor<T>(work: Promise<T>): Promise<T> {
    this.needed.add(work);
    return work.finally(() => this.needed.delete(work));
  }

  /** Does `run` with a form that has no fault; otherwise the user sees the first one. */
  async submit<T>(fields: FieldTree<unknown>, work: (left: AbortSignal) => Promise<T>): Promise<T | undefined> {
    const answer = await this.run(async (left) => {
      let given: T | undefined;
      await submit(fields, async () => void (given = await work(left)));
      return given;
    });
    if (!answer) this.showRefusal();
    return answer;
  }

  /** Says that it takes long, unless the screen's spinner does. */
  private tellSlow(): void {
    if (this.leaving.signal.aborted || this.screen.querySelector('app-busy-spinner [role=status]')) return;
    void this.overlays.toast(this.textData().slow, 5000);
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

  /**
   * Does what a button asks, unless something is under way. A work of several steps calls `left.throwIfAborted()` before
   * a further one that is not to happen without its screen.
   */
  async run<T>(work: (left: AbortSignal) => Promise<T>): Promise<T | undefined> {
    if (this.underWay()) return undefined;
    this.underWay.set(true);
    const isThere = this.session.asker();
    const left = this.leaving.signal;
    const waiting = setInterval(() => this.tellSlow(), silence);
    try {
      await Promise.allSettled(this.needed);
      left.throwIfAborted();
      return await work(left);
    } catch (failure) {
      log.info('Nothing was saved', failure);
      if (!isThere() || failure instanceof SessionEnded) return undefined;
      await (left.aborted ? this.overlays.toast(this.textData().left) : this.overlays.refusal(''));
      return undefined;
    } finally {
      clearInterval(waiting);
      this.underWay.set(false);
    }
  }
}

/** Whether a server turned out to hold something other than what was sent last. */
function isOlder(answer: object, sent: object): boolean {
  return 'found' in answer && JSON.stringify(answer.found) !== JSON.stringify(sent);
}

/** Asks before the user leaves a form that holds what they have not saved, unless it is being saved. */
export function keepWritten(isWritten: () => boolean | undefined): void {
  const overlays = inject(Overlays);
  const saving = inject(Saving, { optional: true });
  const textData = texts({
    ask: ['Leave without saving?', 'မသိမ်းဘဲ ထွက်မည်လား?'],
    stay: ['No', 'မထွက်ပါ'],
    leave: ['Yes', 'ထွက်မည်'],
  });
  beforeLeaving(async () => {
    if (!isWritten() || saving?.isBusy()) return true;
    const { ask: title, stay, leave } = textData();
    return (await overlays.alert({ title }, [stay, leave])) === leave;
  });
}
