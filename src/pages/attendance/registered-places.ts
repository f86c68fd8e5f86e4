import { computed, inject } from '@angular/core';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { Session } from '@/providers/session/session';
import { checkinLocation } from '@/records/attendance/locations';

/** The registered places that an employee's time can be given: the server's, not the phone's copy of them. */
export function registeredPlaces(employee: () => number, callSite?: number) {
  const { empSK } = inject(Session).user()!;
  const list = serverList(() => ({
    operation: 'serviceAttendance/getLocation',
    fields: { t1: empSK, empSK: employee(), type: '2' },
    reply: rowsIn('dataList', checkinLocation),
    callSite,
  }));
  return { ...list, choices: computed(() => list.rows().map(({ t1, syskey }) => ({ name: t1, data: syskey }))) };
}
