import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { page } from 'vitest/browser';
import { ListStatus } from '@/components/lists/list-status';

const retry = () => page.getByRole('button', { name: 'Try again' });

it.each<
  [
    string,
    { rows?: string[]; failed?: boolean; refusal?: string; more?: boolean },
    says: string[],
    offersRetry: boolean,
  ]
>([
  ['empty', {}, ['No result found'], false],
  ['empty so far', { more: true }, [], false],
  ['full', { rows: ['a'] }, [], false],
  ['unknown', { failed: true }, ["Can't connect right now."], true],
  ['refused', { failed: true, refusal: 'Session expired' }, ['Session expired'], true],
  ['older', { rows: ['a'], failed: true }, ["Can't connect right now."], true],
  ['older, after a refusal', { rows: ['a'], failed: true, refusal: 'Session expired' }, ['Session expired'], true],
])(
  'a list that is %s says so',
  async (_, { rows = [], failed = false, refusal = '', more = false }, says, offersRetry) => {
    const reload = vi.fn();
    const list = {
      rows: signal(rows),
      failed: signal(failed),
      refusal: signal(refusal),
      more: signal(more),
      isLoading: signal(false),
      reload,
    };
    const status = TestBed.createComponent(ListStatus);
    document.body.append(status.nativeElement);
    status.componentRef.setInput('list', list);
    await status.whenStable();
    const texts = Array.from(
      status.nativeElement.querySelectorAll('p, .notice span'),
      (said: Element) => said.textContent,
    );
    expect(texts).toEqual(says);
    if (offersRetry) await retry().click();
    expect(reload).toHaveBeenCalledTimes(offersRetry ? 1 : 0);
  },
);
