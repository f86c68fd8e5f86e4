import { typedNumber } from './number-texts';

it.each([
  ['၁၂၀၀', 1200],
  ['၁၂၀၀5', 12005],
  ['१२٫५', 12.5],
  ['1,234,567.5', 1234567.5],
  ['1,20,000', 120000],
  ['12,5', 12.5],
  ['', 0],
  ['-5', -5],
  ['5 or 6', NaN],
])('reads the number that was typed as "%s"', (typed, value) => expect(typedNumber(typed)).toBe(value));
