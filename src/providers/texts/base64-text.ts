import { Service } from '@angular/core';

/**
 * Text as the Base64 form of its UTF-8 bytes, in which the payslip operations send names and amounts. A character
 * outside the basic plane is written as its two surrogates, three bytes each.
 */
@Service()
export class EncryptDataProvider {
  encode(text: string): string {
    const units = text.replaceAll('\r\n', '\n').split('');
    return btoa(units.map((unit) => bytesOf(unit.charCodeAt(0))).join(''));
  }

  /** Characters that are not Base64, such as line breaks, don't count. */
  decode(text: string): string {
    const bytes = atob(text.replace(/[^A-Za-z0-9+/=]/g, ''));
    return bytes.replace(/[\xc0-\xdf].|[\xe0-\xef]..|[\xf0-\xf4].../gs, (sequence) => {
      const [first, ...rest] = sequence.split('').map((byte) => byte.charCodeAt(0));
      const start = first & (0x7f >> sequence.length);
      return String.fromCodePoint(rest.reduce((code, byte) => (code << 6) | (byte & 0x3f), start));
    });
  }
}

/** The UTF-8 bytes of a code unit, one character for each. */
function bytesOf(unit: number): string {
  const last = 0x80 | (unit & 0x3f);
  if (unit < 0x80) return String.fromCharCode(unit);
  if (unit < 0x800) return String.fromCharCode(0xc0 | (unit >> 6), last);
  return String.fromCharCode(0xe0 | (unit >> 12), 0x80 | ((unit >> 6) & 0x3f), last);
}
