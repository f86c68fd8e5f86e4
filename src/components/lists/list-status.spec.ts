import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { page } from 'vitest/browser';
import { ListStatus } from '@/components/lists/list-status';

const retry = () => page.getByRole('button', { name: 'Try again' });

it.each<
  [
    string,
    { rows?: string[]; shown?: string[]; failed?: boolean; refusal?: string; more?: boolean; asOf?: string },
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
  ['older, with other rows than its own', { shown: ['a'], failed: true }, ["Can't connect right now."], true],
  [
    'from today',
    { rows: ['a'], failed: true, asOf: '2026-03-05T09:30' },
    ["Can't connect right now.\nAs of 9:30 AM"],
    true,
  ],
  [
    'from another day',
    { rows: ['a'], failed: true, asOf: '2026-03-04T21:05' },
    ["Can't connect right now.\nAs of 04/03/2026 9:05 PM"],
    true,
  ],
  ['older, after a refusal', { rows: ['a'], failed: true, refusal: 'Session expired' }, ['Session expired'], true],
])(
  'a list that is %s says so',
  async (_, { rows = [], shown, failed = false, refusal = '', more = false, asOf }, says, offersRetry) => {
    vi.setSystemTime('2026-03-05T12:00');
    const reload = vi.fn();
    const list = {
      rows: signal(rows),
      failed: signal(failed),
      refusal: signal(refusal),
      more: signal(more),
      asOf: signal(asOf ? new Date(asOf) : undefined),
      isLoading: signal(false),
      reload,
    };
    const status = TestBed.createComponent(ListStatus);
    document.body.append(status.nativeElement);
    status.componentRef.setInput('list', list);
    status.componentRef.setInput('shown', shown);
    await status.whenStable();
    const texts = Array.from(status.nativeElement.querySelectorAll('p, .notice > div'), (said: HTMLElement) =>
      said.innerText.trim(),
    );
    expect(texts).toEqual(says);
    if (offersRetry) await retry().click();
    expect(reload).toHaveBeenCalledTimes(offersRetry ? 1 : 0);
  },
);
