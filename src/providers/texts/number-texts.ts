/** A number with its digits in groups of three, and so many decimals at the most. */
export function thousandSeparator(value: number, decimals = 10): string {
  return value.toLocaleString('en-US', { maximumFractionDigits: decimals });
}

/** What was typed, its digits as servers read them: a Myanmar keyboard has its own. */
export function plainDigits(typed: string): string {
  return typed.replace(/\p{Nd}/gu, (digit) => String(digitValue(digit)));
}

/** The number that was typed, in whatever digits; 0 for nothing, and none for another text. */
export function typedNumber(typed: string): number {
  const plain = plainDigits(typed);
  // Commas part thousands or lakhs where three digits follow in the end. Else one begins the decimals, as in many countries.
  return Number(plain.replace(/\s|,(?=.*\d{3}\b)/g, '').replace(/[,٫]/, '.'));
}

/** In every script the ten digits follow one another. */
function digitValue(digit: string): number {
  let value = 0;
  while (/\p{Nd}/u.test(String.fromCodePoint(digit.codePointAt(0)! - value - 1))) value++;
  return value;
}
