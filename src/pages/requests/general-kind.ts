import { rowsOf } from '@/providers/lists/server-list';
import { type RequestKind, sameIn } from '@/providers/requests/request-kind';
import { shownDay } from '@/providers/texts/time-texts';
import { flag, list, record } from '@/records/reader';
import { type GeneralRequest, generalRequest, generalStatuses } from '@/records/requests/general';

export const generalKind: RequestKind<GeneralRequest> = {
  title: ['General', 'အထွေထွေ'],
  search: (range) => ({
    operation: 'serviceGeneral/searchGeneral',
    fields: {
      fromdate: range?.from ?? '',
      todate: range?.to ?? '',
      callform: '0',
      mstatus: '1',
      currentpage: '1',
      searchVal: '',
    },
    reply: rowsOf(
      record({ state: flag, dataList: list(generalRequest) }),
      ({ state, dataList }) => (state ? dataList : []),
      generalRequest,
    ),
    callSite: 112,
    quietOffline: true,
  }),
  filters: { days: true, members: true },
  storeKey: 'requestNS',
  row: (request) => ({
    refNo: request.t1,
    empid: request.empID,
    empName: request.empName,
    lines: [shownDay(request.t5), classesOf(request)],
  }),
  outcome: ({ status, t4 }) => `${status} ${t4}`,
  isOwn: ({ empID }, { userId }) => empID === userId,
  goesByOwner: true,
  save: {
    operation: 'serviceGeneral/saveGeneral',
    callSite: 109,
    isSame: (request, sent) =>
      sameIn<GeneralRequest>('t2', 't3', 't4', 't5')(request, sent) &&
      request.status === generalStatuses[(sent as { n4: number }).n4],
  },
  remove: {
    operation: 'serviceGeneral/deleteRequest',
    fields: ({ t1 }, { userId, userName }) => ({ t1, userId, userName }),
    list: { callSite: 111, refusal: "Can't Delete!" },
    form: { callSite: 110, refusal: "Can't Delete!" },
  },
  reloadEvent: 'getgenerallist',
  isInInbox: false,
};

/** What a request is classed as, as far as it is. */
function classesOf({ service, request, priority, status }: GeneralRequest): string {
  const pieces = [
    [service, `${service},`],
    [request, `${request},`],
    [priority, `Priority:${priority},`],
    [status, `Status: ${status}`],
  ];
  return pieces.flatMap(([name, piece]) => (name && name !== '-' ? piece : [])).join(' ');
}
