import { signal } from '@angular/core';

/** One page of a list, and whether the server has more after it. */
export interface Page<R> {
  rows: R[];
  more: boolean;
  /** For a server that is asked for more rows each time, and answers with all of them from the first on. */
  replaces?: boolean;
}

/**
 * The rows that a server gives page by page. A page that could not be read is asked for again, and the answer to an
 * older question is dropped.
 */
export class PagedList<R> {
  private readonly loaded = signal<R[]>([]);
  private readonly goesOn = signal(false);
  private readonly unread = signal(false);
  private readonly beginning = signal(true);
  private question = 0;
  private page = 0;

  readonly rows = this.loaded.asReadonly();
  readonly more = this.goesOn.asReadonly();
  /** True when the last page that was asked for could not be read. */
  readonly failed = this.unread.asReadonly();
  /** True until the first page is there or could not be read. */
  readonly isLoading = this.beginning.asReadonly();

  /** Takes what reads a page, counted from 0; it answers nothing when there is no answer. */
  constructor(private readonly read: (page: number) => Promise<Page<R> | undefined>) {}

  /** Shows rows that are known from before, until the first page is there. */
  show(rows: R[]): void {
    this.loaded.set(rows);
  }

  /** Begins again, with the rows staying until the first page is there. */
  readonly reload = (): Promise<void> => {
    this.question++;
    this.page = 0;
    this.goesOn.set(false);
    this.beginning.set(true);
    return this.next();
  };

  readonly next = async (): Promise<void> => {
    const { question, page } = this;
    const answer = await this.read(page);
    if (question !== this.question) return;
    this.beginning.set(false);
    this.unread.set(!answer);
    if (!answer) return;
    this.page++;
    this.goesOn.set(answer.more);
    this.loaded.update((before) => (page === 0 || answer.replaces ? answer.rows : [...before, ...answer.rows]));
  };
}
