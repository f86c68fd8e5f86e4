import { attendanceRecord } from '@/records/attendance/attendance';
import { list, record } from '@/records/reader';

/** Asks for somebody's records by their numbers, counted from 1: the first that is wanted, and the last. */
export function recordsOf(t1: number, start: number, size: number) {
  return {
    operation: 'serviceAttendance/readInOut',
    fields: { t1, t2: 'att', start, size },
    reply: record({ dataList: list(attendanceRecord) }),
  };
}
