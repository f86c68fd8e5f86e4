import { unregisteredCheckin } from '@/records/attendance/attendance';
import { list, number, record } from '@/records/reader';

/** Asks for somebody's unregistered times by their numbers, counted from 1: the first that is wanted, and the last. */
export function unregisteredOf(t1: number | string, start: number, size: number) {
  return {
    operation: 'serviceSummary/readLocUnregiterList',
    fields: { t1, start, size },
    reply: record({ totalCount: number, dataList: list(unregisteredCheckin) }),
  };
}
