import { syllables } from './syllables';

describe('syllables', () => {
  it.each([
    ['Ma Aye Chan', 'Ma |Aye |Chan'],
    ['ဒေါ်ခင်မြင့်မြတ်ဦး', 'ဒေါ်|ခင်|မြင့်|မြတ်|ဦး'],
    ['မသင်္ဇာ စန္ဒာကျော်', 'မ|သင်္ဇာ |စန္ဒာ|ကျော်'],
    ['', ''],
  ])('parts "%s"', (text, parted) => expect(syllables(text).join('|')).toBe(parted));
});
