import type { Person } from './people.ts';

const april = 3;
const hoursOfAMonth = 176;

/** What somebody earns in a month, and what is left of it. The new year in April brings a bonus. */
export function payOf({ empSK, ro }: Person, month: Date) {
  const basic = (ro ? 1_500_000 : 650_000) + (empSK % 7) * 25_000;
  const overtimeHours = 1 + ((empSK + 5 * month.getMonth()) % 10);
  const overtime = toPyas((2 * overtimeHours * basic) / hoursOfAMonth);
  const allowance = 45_000;
  const bonus = month.getMonth() === april ? basic / 2 : 0;
  const gross = basic + overtime + allowance + bonus;
  const socialSecurity = 6000;
  const tax = toPyas(gross * 0.025);
  return { basic, overtimeHours, overtime, allowance, bonus, socialSecurity, tax, net: gross - socialSecurity - tax };
}

function toPyas(kyats: number): number {
  return Math.round(100 * kyats) / 100;
}
