import { EncryptDataProvider } from '@/providers/texts/base64-text';

describe('Base64 text', () => {
  const codec = new EncryptDataProvider();

  it('brings back what it encoded', () => {
    for (const text of ['', 'Net pay', 'é', 'လစာ', '😀']) expect(codec.decode(codec.encode(text))).toBe(text);
    expect(codec.encode('a\r\nb')).toBe(codec.encode('a\nb'));
    expect(codec.encode('😀')).toBe('7aC97biA');
  });

  it('reads standard UTF-8 and ignores line breaks', () => {
    expect(codec.decode('8J+Y\ngA==')).toBe('😀');
  });
});
