import { rowsOf } from '@/providers/lists/server-list';
import { type RequestKind, sameIn, statusText } from '@/providers/requests/request-kind';
import { travelBody } from '@/providers/requests/travel-body';
import { minutesOf, shownDay } from '@/providers/texts/time-texts';
import { list, record } from '@/records/reader';
import { statusCode } from '@/records/requests/request';
import { travelRequest, type TravelRow, travelRow } from '@/records/requests/travel';

export const travelKind: RequestKind<TravelRow> = {
  title: ['Travel', 'ခရီး'],
  search: (range) => ({
    operation: 'serviceTravel/searchTravelRequest',
    fields: { t9: range?.from ?? '', t10: range?.to ?? '' },
    reply: rowsOf(record({ dataList: list(travelRequest) }), ({ dataList }) => dataList.map(travelRow)),
    callSite: 281,
    quietOffline: true,
  }),
  filters: { days: true, members: true, statuses: ['submitted', 'approved', 'rejected'] },
  row: ({ refno, empId, empName, status, d1, d2, duration, approvedDate, approvedName }) => ({
    refNo: refno,
    empid: empId,
    empName,
    status,
    lines: [
      `${shownDay(d1)} - ${shownDay(d2)}`,
      `${duration} days travel request ${statusText(statusCode(status), approvedDate)}`,
    ],
    decider: approvedName,
  }),
  isOwn: ({ empId }, { userId }) => empId === userId,
  save: {
    operation: 'serviceTravel/saveTravelRequest',
    callSite: 276,
    isSame(travel, sent) {
      const asked = travelRow(travelRequest(sent));
      // A server may write the times otherwise.
      const timesOf = ({ fromtime, totime }: TravelRow) => [fromtime, totime].map(minutesOf).join();
      return (
        timesOf(travel) === timesOf(asked) && sameIn<TravelRow>('d1', 'd2', 'destination', 'description')(travel, asked)
      );
    },
  },
  secondDecision: {
    lastDay: ({ d2 }) => d2,
    fields: (travel, status, user) => travelBody({ ...travel, status }, user),
    byAnybody: true,
    callSite: 275,
  },
  remove: {
    operation: 'serviceTravel/deleteTravel',
    fields: ({ syskey }) => ({ syskey }),
    list: { callSite: 282, refusal: "Can't Delete!" },
    form: { callSite: 279, refusal: "Can't Delete!" },
  },
  reloadEvent: 'getTravelList',
  isInInbox: true,
};
