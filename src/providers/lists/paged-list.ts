import { computed, signal } from '@angular/core';
import { growingList } from '@/providers/lists/growing-list';
import { type CallSite, Refusal } from '@/providers/servers/request-server';

/** One page of a list, and whether the server may have more after it. */
export interface Page<R> {
  rows: R[];
  more: boolean;
  /** For a server that is asked for more rows each time, and answers with all of them from the first on. */
  replaces?: boolean;
}

interface Paging<R> {
  /** The field that holds the key of a row. Without one, rows are told apart by all that they say. */
  key?: keyof R;
  /** The number of the request that reads a page, or what tells it where it differs. */
  callSite?: CallSite | (() => CallSite | undefined);
}

/**
 * The rows that a server gives page by page. Only rows replace rows: after a refusal or a failure those that were there
 * are there, and the page can be asked for again. Rows that answer another question go at a refusal. The answer to an
 * older question is dropped.
 */
export class PagedList<R> {
  private readonly loaded = signal<R[]>([]);
  private readonly goesOn = signal(false);
  private readonly unread = signal(false);
  private readonly words = signal('');
  private readonly beginning = signal(true);
  private readonly time = signal<Date | undefined>(undefined);
  private question = 0;
  /** What is asked for, such as a text to search for, and what the rows that show were asked for. */
  private wanted: unknown;
  private readonly answered = signal<unknown>(undefined);
  /** The page that comes next. */
  private page = 0;

  readonly rows = this.loaded.asReadonly();
  readonly more = computed(() => this.goesOn() && !this.beginning());
  /** The question that the rows answer, of those that `restart` was given. */
  readonly subject = this.answered.asReadonly();
  /** The rows that are drawn, and the way to more of them: a server may give thousands, whatever it was asked for. */
  readonly drawn = growingList(this.rows, { pages: () => this, question: this.subject });
  /** True when the last page that was asked for could not be read. */
  readonly failed = this.unread.asReadonly();
  /** What the server said in place of that page; empty when it said nothing. */
  readonly refusal = this.words.asReadonly();
  /** When the server gave the first page, where that is known. */
  readonly asOf = this.time.asReadonly();
  /** True until the first page is there or could not be read. */
  readonly isLoading = this.beginning.asReadonly();

  /**
   * Takes what reads a page, counted from 0; it answers nothing when there is no answer. It hands the `callSite` that it
   * is given on to its request: there is none where nobody is to hear of a failure.
   */
  constructor(
    private readonly read: (page: number, callSite?: CallSite) => Promise<Page<R> | undefined>,
    private readonly paging: Paging<R> = {},
  ) {}

  /** Shows rows that are known from before, and from when, until the first page is there. They answer what is asked now. */
  show(rows: R[], asOf?: Date): void {
    this.answered.set(this.wanted);
    this.loaded.set(rows);
    this.time.update((known) => asOf ?? (rows.length > 0 ? known : undefined));
    if (rows.length === 0) this.goesOn.set(false);
  }

  /** Begins again, with the rows staying until the first page is there. */
  readonly reload = async (): Promise<void> => {
    this.again = this.reload;
    this.question++;
    this.beginning.set(true);
    await this.ask(0);
  };

  /** Asks again for as many rows as there are, where nobody waits for it: a failure shows in the list alone. */
  readonly catchUp = (): Promise<void> => this.readHeld(true);

  /** Begins again with a question. The rows that answer another one stay until then, and have no next page. */
  readonly restart = (question: unknown): Promise<void> => {
    this.wanted = question;
    if (this.answered() !== question) this.goesOn.set(false);
    return this.reload();
  };

  /** False when nothing came. */
  readonly next = (): Promise<boolean> => {
    // Rows that could not be read anew are still to be, whatever comes under them.
    if (!this.unread()) this.again = this.next;
    return this.ask(this.page);
  };

  /** Asks once more for what could not be read. */
  readonly retry = (): Promise<unknown> => this.again();
  private again: () => Promise<unknown> = this.reload;

  /** Reads as many rows as there are. They stay until all of that is there, and with them the user's place. */
  private async readHeld(isQuiet: boolean): Promise<void> {
    this.again = () => this.readHeld(false);
    const question = ++this.question;
    const held = this.answered() === this.wanted ? this.loaded().length : 0;
    let pages = 0;
    const read = async () => {
      const whole: Page<R> = { rows: [], more: true };
      while (whole.more && (pages === 0 || whole.rows.length < held)) {
        const answer = await this.read(pages, isQuiet ? undefined : this.callSite());
        if (!answer || question !== this.question) return undefined;
        const rows = answer.replaces ? answer.rows : [...whole.rows, ...answer.rows];
        // Some servers say that there is more until a page brings nothing.
        whole.more = answer.more && rows.length > whole.rows.length;
        whole.rows = rows;
        pages++;
      }
      return whole;
    };
    this.beginning.set(true);
    if (await this.ask(0, read)) this.page = pages;
  }

  private async ask(page: number, read = () => this.read(page, this.callSite())): Promise<boolean> {
    const { question } = this;
    let answer: Page<R> | undefined;
    let words = '';
    try {
      answer = await read();
    } catch (failure) {
      if (!(failure instanceof Refusal)) throw failure;
      words = failure.message;
    }
    if (question !== this.question || (page > 0 && page !== this.page)) return false;
    this.beginning.set(false);
    const isUnderOlder = page > 0 && !answer?.replaces && this.again !== this.next;
    this.unread.set(!answer || isUnderOlder);
    this.words.set(words);
    if (words && this.answered() !== this.wanted) this.show([]);
    if (!answer) return false;
    const before = page === 0 ? [] : this.loaded();
    const rows = this.unique(answer.replaces ? answer.rows : [...before, ...answer.rows]);
    this.answered.set(this.wanted);
    this.page = page + 1;
    if (page === 0) this.time.set(new Date());
    // A server may give fewer rows than it was asked for; at its end it gives nothing new.
    this.goesOn.set(answer.more && rows.length > before.length);
    this.loaded.set(rows);
    return true;
  }

  private callSite(): CallSite | undefined {
    const { callSite } = this.paging;
    return typeof callSite === 'function' ? callSite() : callSite;
  }

  /** A row that moved while the pages were read comes twice: it keeps its first place, with what was said last. */
  private unique(rows: R[]): R[] {
    const { key } = this.paging;
    return [...new Map(rows.map((row) => [(key && row[key]) || JSON.stringify(row), row])).values()];
  }
}
