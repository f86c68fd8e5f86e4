/** A number with its digits in groups of three, and so many decimals at the most. */
export function thousandSeparator(value: number, decimals = 10): string {
  return value.toLocaleString('en-US', { maximumFractionDigits: decimals });
}
