import { listOf } from './list-of';

describe('listOf', () => {
  it.each([
    [
      ['a', 'b'],
      ['a', 'b'],
    ],
    ['a', ['a']],
    ['', []],
    [undefined, []],
  ])('takes %o for %o', (list, records) => expect(listOf(list)).toEqual(records));
});
