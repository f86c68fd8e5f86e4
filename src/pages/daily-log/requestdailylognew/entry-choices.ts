import { computed, inject, resource } from '@angular/core';
import { CheckInRecords } from '@/providers/attendance/check-in-records';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { dailyLogType } from '@/records/attendance/daily-log';

/** The types and the class groups that an entry can have; none until they have come. */
export function entryChoices() {
  const checkIns = inject(CheckInRecords);
  const groups = resource({ loader: () => checkIns.readAllGroups() });
  const types = serverList(() => ({
    operation: 'serviceAttendance/readbyDailylogtypevantor',
    reply: rowsIn('dataList', dailyLogType),
    callSite: 291,
  }));
  const allGroups = computed(() => groups.value() ?? []);
  return {
    types: types.rows,
    groups: computed(() => allGroups().filter(({ isActive }) => isActive)),
    /** With those that are over, which an older entry may name. */
    allGroups,
    /** Where they come from. */
    sources: { types, groups },
  };
}
