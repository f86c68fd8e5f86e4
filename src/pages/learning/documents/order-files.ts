import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { catchError, firstValueFrom, map, of, timeout } from 'rxjs';
import { pathText } from '@/pages/learning/path-text';
import { Session } from '@/providers/session/session';
import { number, optional } from '@/records/reader';

/** How long the file store may take to tell a length. */
const patience = 15_000;

/** The files of regulations, warning letters and personal documents, as the file store has them. */
@Service()
export class OrderFiles {
  private readonly http = inject(HttpClient);
  private readonly session = inject(Session);

  address(name: string): string {
    return `${this.session.user()?.orderlink}/order/${pathText(name)}`;
  }

  /** The length of a file in bytes; nothing when the store does not tell it. */
  size(name: string): Promise<number | undefined> {
    return firstValueFrom(
      this.http.head(this.address(name), { observe: 'response', responseType: 'text' }).pipe(
        map(({ headers }) => optional(number)(headers.get('Content-Length'))),
        timeout(patience),
        catchError(() => of(undefined)),
      ),
    );
  }
}
