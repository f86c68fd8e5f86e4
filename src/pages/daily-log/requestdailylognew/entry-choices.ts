import { computed, inject, resource } from '@angular/core';
import { CheckInRecords } from '@/providers/attendance/check-in-records';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { dailyLogType } from '@/records/attendance/daily-log';

/** The types and the class groups that an entry can have; none until they have come. */
export function entryChoices() {
  const checkIns = inject(CheckInRecords);
  const groups = resource({ loader: () => checkIns.readGroups() });
  const types = serverList(() => ({
    operation: 'serviceAttendance/readbyDailylogtypevantor',
    reply: rowsIn('dataList', dailyLogType),
    callSite: 291,
  }));
  return {
    types: types.rows,
    groups: computed(() => groups.value() ?? []),
    /** Asks for the types again if they did not come. */
    retryTypes: () => types.failed() && types.reload(),
  };
}
