const decimalNumber = /^\s*([+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?)?\s*$/i;
const grouped = new Intl.NumberFormat('en-US', { maximumFractionDigits: 20 });

/**
 * An amount as a payslip shows it: grouped by thousands, with its fraction unless that is zero. An empty one is 0; a
 * text that is no number shows as far as its first dot.
 */
export function shownAmount(amount: string): string {
  const digits = amount.replace(/(\d),(?=\d{3}(\D|$))/g, '$1');
  // Minus zero is a zero like any other.
  return decimalNumber.test(digits) ? grouped.format(Number(digits) || 0) : amount.split('.')[0];
}
