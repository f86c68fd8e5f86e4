import { TestBed } from '@angular/core/testing';
import { chosenDays } from './chosen-days';
import { DateRange } from './date-range';

it('suggests no day in place of one that was picked meanwhile', async () => {
  let answer!: (days: [string, string]) => void;
  const getDateRangeFromServer = () => new Promise<[string, string]>((resolve) => (answer = resolve));
  TestBed.configureTestingModule({ providers: [{ provide: DateRange, useValue: { getDateRangeFromServer } }] });
  const days = TestBed.runInInjectionContext(() => chosenDays());

  const suggested = days.suggest();
  days.start.set('2026-03-05');
  await days.dateChange();
  answer(['2026-02-01', '2026-03-31']);
  await suggested;
  expect([days.start(), days.end()]).toEqual(['2026-03-05', '2026-03-31']);
  expect(days.range()).toEqual({ from: '20260305', to: '20260331' });
});
