import { holidays } from '../../company/attendance/holidays.ts';
import type { Answers, World } from '../../company/world.ts';

/** The tenant's holidays, which claims and the administrator ask for. */
export function holidayList(world: World): Answers {
  return { 'serviceHoliday/getHolidayList': () => ({ state: true, dataList: holidays(world) }) };
}
