import { asItCame, flag, list, number, oneOf, optional, parseJson, type Reader, record, text } from '@/records/reader';

const row = record({ syskey: number, t1: text, n17: optional(number) });

describe('a reader', () => {
  it.each<[kind: string, read: Reader<unknown>, expected: unknown, values: unknown[]]>([
    ['text', text, '', [null, undefined, {}, []]],
    ['text', text, '12', [12, '12']],
    ['number', number, 1.5, [1.5, '1.5', ' 1.50 ']],
    ['number', number, 0, [null, undefined, '', 'none', [], {}]],
    ['key that a number can hold', number, 9007199254740991, ['9007199254740991']],
    ['key that a number cannot hold', number, '90071992547409931', [' 90071992547409931']],
    ['position', number, 16.825312345678902, ['16.825312345678901234']],
    ['flag', flag, true, [true, 1, '1', 'true', 'True']],
    ['flag', flag, false, [false, 0, '0', 'false', '', null, undefined, 'error', {}]],
    ['code', oneOf([0, 1, 2], 0), 2, [2, '2']],
    ['code', oneOf(['In', 'Out'], undefined), undefined, [null, '', 'Away']],
    ['optional number', optional(number), undefined, [null, undefined, '']],
    ['optional number', optional(number), 0, [0, '0']],
    ['list', list(row), [], [null, undefined, '', ' ', {}, [], [null], 'none']],
    ['list', list(row), [{ syskey: 4, t1: '' }], [{ syskey: '4' }, [{ syskey: 4, t1: null, n17: null }]]],
    ['list of texts', list(text), ['a'], ['a', ['a']]],
  ])('of a %s', (_, read, expected, values) => {
    for (const value of [...values, expected]) expect(read(value)).toStrictEqual(expected);
  });

  it('of JSON keeps every digit of a key, and every text', () => {
    const said = 'room 5, 90071992547409931, "12345678901234567890"\\';
    const json = `{"a":90071992547409931,"b":[ -90071992547409931,1],"c":16.825312345678901234,"d":${JSON.stringify(said)}}`;
    expect(parseJson(json)).toEqual({
      a: '90071992547409931',
      b: ['-90071992547409931', 1],
      c: 16.825312345678902,
      d: said,
    });
  });

  it('keeps the fields that it does not know, and the record as it came', () => {
    const came = { syskey: '4', t1: null, t9: null };
    expect(row(came)).toEqual({ syskey: 4, t1: '', t9: null });
    expect(asItCame(row(row(came)))).toEqual({ syskey: '4', t1: null, t9: null });
  });
});
