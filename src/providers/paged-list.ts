import { signal } from '@angular/core';

/**
 * The rows that a server gives page by page. A page that could not be read is asked for again, and the answer to an
 * older question is dropped.
 */
export class PagedList<R> {
  private readonly loaded = signal<R[]>([]);
  private readonly goesOn = signal(false);
  private question = 0;
  private page = 0;

  readonly rows = this.loaded.asReadonly();
  /** True from the first page until one comes back empty. */
  readonly more = this.goesOn.asReadonly();

  /** Takes what reads a page, counted from 0; it answers nothing when there is no answer. */
  constructor(private readonly read: (page: number) => Promise<R[] | undefined>) {}

  /** Begins again, with the rows staying until the first page is there. */
  readonly reload = (): Promise<void> => {
    this.question++;
    this.page = 0;
    this.goesOn.set(false);
    return this.next();
  };

  readonly next = async (): Promise<void> => {
    const { question, page } = this;
    const rows = await this.read(page);
    if (!rows || question !== this.question) return;
    this.page++;
    this.goesOn.set(rows.length > 0);
    this.loaded.update((before) => (page === 0 ? rows : [...before, ...rows]));
  };
}
