import { computed, inject } from '@angular/core';
import { CheckInRecords } from '@/providers/attendance/check-in-records';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { resource } from '@/providers/resource';
import { type DailyLogEntry, dailyLogType } from '@/records/attendance/daily-log';
import { classNameOf, noGroup } from './draft';

/** The types and the class groups that an entry can have. Until they have come, there are only its own. */
export function entryChoices(entry: () => DailyLogEntry) {
  const checkIns = inject(CheckInRecords);
  const groups = resource({ loader: () => checkIns.readAllGroups() });
  const types = serverList(() => ({
    operation: 'serviceAttendance/readbyDailylogtypevantor',
    reply: rowsIn('dataList', dailyLogType),
    callSite: 291,
  }));
  const activeGroups = computed(() => groups.value()?.filter(({ isActive }) => isActive) ?? []);
  /** An older entry may name a group that is over. */
  const className = computed(() => classNameOf(entry(), groups.value() ?? []));

  const typeEntries = computed(() => {
    const { n2, type } = entry();
    const entries = types.rows().map(({ syskey, t2 }) => ({ name: t2, data: syskey }));
    return type && !entries.some(({ data }) => data === n2) ? [...entries, { name: type, data: n2 }] : entries;
  });
  const groupEntries = computed(() => {
    const { n16 } = entry();
    const isMissing = n16 && className() !== noGroup && !activeGroups().some(({ key }) => key === n16);
    const all = [...activeGroups(), ...(isMissing ? [{ key: n16, name: className() }] : [])];
    return [{ name: noGroup, data: noGroup }, ...all.map(({ key, name }) => ({ name, data: String(key) }))];
  });
  return {
    types: types.rows,
    groups: activeGroups,
    className,
    typeEntries,
    groupEntries,
    typeNameOf: (type: number) => typeEntries().find(({ data }) => data === type)?.name,
    /** Where they come from. */
    sources: { types, groups },
  };
}
