import { matching } from './matching';

it.each([
  ['the signs of a syllable in one order', 'ခန\u103a\u1037', ['ကိုမင်းခန\u1037\u103a', 'ခန\u103a\u1037']],
  ['the signs in the other order', 'ခန\u1037\u103a', ['ကိုမင်းခန\u1037\u103a', 'ခန\u103a\u1037']],
  ['the signs with an empty one between', 'ခန\u103a\u200b\u1037', ['ကိုမင်းခန\u1037\u103a', 'ခန\u103a\u1037']],
  ['its beginning, without the dot', 'ခန\u103a', ['ကိုမင်းခန\u1037\u103a', 'ခန\u103a\u1037']],
  ['capitals', 'MIN K', ['Ko Min Khant']],
  ['a blank more', 'Min  K', []],
  ['one blank for two, or for one that no keyboard types', 'aw swar', ['Ko Kyaw \u00a0Swar']],
  ['nothing but blanks', '  ', ['ကိုမင်းခန\u1037\u103a', 'ခန\u103a\u1037', 'Ko Min Khant', 'Ko Kyaw \u00a0Swar']],
])('finds names by %s', (_, typed, found) => {
  const names = ['ကိုမင်းခန\u1037\u103a', 'ခန\u103a\u1037', 'Ko Min Khant', 'Ko Kyaw \u00a0Swar'];
  expect(matching(names, typed, (name) => [name])).toEqual(found);
});
