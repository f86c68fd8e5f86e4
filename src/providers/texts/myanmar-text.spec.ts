import { ChangefontProvider, repairDoubledSign } from '@/providers/texts/myanmar-text';

describe('Myanmar text', () => {
  const encodings = new ChangefontProvider();

  it.each([
    ['text without Myanmar letters', 'Leave 12/05', 'Leave 12/05'],
    ['an old ligature', '\u106a', ' \u1009'],
    ['the vowel sign E, typed first', '\u1031\u1000', '\u1000\u1031'],
    ['the vowel sign E before a medial', '\u1031\u107e\u1000', '\u1000\u103c\u1031'],
    ['a zero behind a letter, which is the letter WA', '\u1000\u1040', '\u1000\u101d'],
    ['a zero of its own', 'a \u1040 b', 'a \u1040 b'],
    ['a stacked letter behind two vowel signs', '\u1000\u102d\u1036\u1071', '\u1000\u1039\u1010\u102d\u1036'],
    ['a kinzi', '\u1000\u1064', '\u1004\u103a\u1039\u1000'],
  ])('reads from Zawgyi %s', (_, zawgyi, unicode) => {
    expect(encodings.ZgtoUni(zawgyi)).toBe(unicode);
  });

  it.each([
    ['text without Myanmar letters', 'Leave 12/05', 'Leave 12/05'],
    ['the vowel sign E', '\u1000\u1031', '\u1031\u1000'],
    ['the medial RA, narrow', '\u1001\u103c', '\u103b\u1001'],
    ['the medial RA, wide', '\u1000\u103c', '\u107e\u1000'],
    ['a kinzi', '\u1004\u103a\u1039\u1000', '\u1000\u1064'],
    ['a shortened letter', '\u1014\u102f', '\u108f\u102f'],
    ['a stacked letter in its second form', '\u1019\u1039\u1010', '\u1019\u1072'],
  ])('writes in Zawgyi %s', (_, unicode, zawgyi) => {
    expect(encodings.UnitoZg(unicode)).toBe(zawgyi);
  });

  it('takes everyday words to Zawgyi and back', () => {
    for (const word of ['မြန်မာ', 'ခွင့်တိုင်ကြားလွှာ', 'ဒေတာမရှိပါ', 'အင်္ဂလိပ်', 'ကျေးဇူးတင်ပါတယ်', 'သတ္တမ', 'ဘာသာစကား']) {
      expect(encodings.ZgtoUni(encodings.UnitoZg(word))).toBe(word);
      expect(encodings.isZawgyi(word)).toBe(false);
    }
  });

  it('tells Zawgyi by its own sequences', () => {
    expect(encodings.isZawgyi('a \u1031\u1000')).toBe(true);
    expect(encodings.isZawgyi('\u1031\u1000')).toBe(true);
    expect(encodings.isZawgyi('\u1021\u1004\u1039')).toBe(true);
    expect(encodings.isZawgyi('\u1000\u1031 English')).toBe(false);
    expect(encodings.isMyanmar('English')).toBe(false);
    expect(encodings.isMyanmar('Ko \u1000')).toBe(true);
  });

  it.each([
    ['\u1000\u1031\u1031', '\u1000\u1031'],
    ['\u1000\u103b\u103b', '\u1000\u103b'],
    ['\u1000\u103b\u103b\u1000\u1031\u1031', '\u1000\u103b\u103b\u1000\u1031'],
    ['\u1031\u1031\u1000', '\u1031\u1031\u1000'],
  ])('repairs one doubled sign behind the first character of %s', (typed, repaired) => {
    expect(repairDoubledSign(typed)).toBe(repaired);
  });
});
