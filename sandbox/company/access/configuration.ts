/*
 * Hands out a configuration list for each tenant, built from fixed entries when it is first asked
 * for. Later calls return the same array, so a change made to its entries stays visible to whoever
 * asks next.
 */
import type { ConfigListEntry } from '../../../src/records/administration/config-list.ts';
import { store, type World } from '../world.ts';

/** The flag of the payslip's factor at the tenants that don't ask for the password. */
const factors: Record<string, 1 | 3> = { harbour: 1, zeb001: 3 };

const lists = store(() => new Map<string, ConfigListEntry[]>());

/** A tenant's configuration list, in its fixed order. */
export function configListOf(world: World, domain: unknown): ConfigListEntry[] {
  // Lower case makes the spellings of a domain share one list, and it must match the keys of
  // `factors`.
  const tenant = String(domain).toLowerCase();
  if (!lists(world).has(tenant)) lists(world).set(tenant, firstList(tenant));
  return lists(world).get(tenant)!;
}

function firstList(tenant: string): ConfigListEntry[] {
  const entries: [title: string, t1: string, chosenFlag: number][] = [
    ['Payslip', 'payslip', factors[tenant] ?? 2],
    ['Check In', 'checkin', 2],
    ['Date Range', 'dateperoid', 1],
    ['Break Mode', 'breakmode', 2],
    ['QR', 'QR', 1],
    ['Dashboard', 'Chart By Branch', 1],
    ['Dashboard', 'Chart By Cost Center', 1],
    ['Dashboard', 'Chart By OT Department', 1],
    ['Dashboard', 'Chart By Leave Department', 1],
    ['Dashboard', 'customer/sales/project', 0],
  ];
  // The chosen flag names the one field among `n1` to `n5` that is set to 1. Payslip gets `n1` for
  // harbour, `n3` for zeb001 and `n2` for the rest; a flag of 0, as in the last entry, leaves them
  // all at 0.
  return entries.map(([title, t1, chosenFlag], index) => ({
    syskey: 801 + index,
    title,
    t1,
    t2: '',
    t3: '',
    n1: 0,
    n2: 0,
    n3: 0,
    n4: 0,
    n5: 0,
    ...(chosenFlag > 0 && { [`n${chosenFlag}`]: 1 }),
  }));
}
