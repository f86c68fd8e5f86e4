import { rowsIn } from '@/providers/lists/server-list';
import { attachmentsOf } from '@/providers/requests/attachments';
import { travelBody } from '@/providers/requests/travel-body';
import { shownDay } from '@/providers/texts/time-texts';
import { asItCame } from '@/records/reader';
import { type SetupEntry, setupEntry } from '@/records/requests/request';
import {
  destinationList,
  keyList,
  keysIn,
  travelKinds,
  travelModes,
  type TravelRow,
  travelRow,
  vehicleUses,
} from '@/records/requests/travel';
import { applicantLine, type ApprovalKind, dayField, daysLine, nameIn, textField, timeField } from './approval-kind';

export const travel: ApprovalKind<TravelRow, SetupEntry> = {
  icon: 'ios-plane-outline',
  set: ({ travelDataset }) => ({ rows: travelDataset.dataList.map(travelRow), total: travelDataset.totalCount }),
  isForOfficers: true,
  row: ({ refno, empId, empName, d1, d2, duration, status }) => ({
    id: refno,
    userId: empId,
    name: empName,
    lines: [`${shownDay(d1)} - ${shownDay(d2)}`, `${duration} days travel request ${status}`],
  }),
  bulk: {
    reversible: ['approved'],
    hidesRejectedTicks: true,
    decision({ travelDataset }, ticked) {
      const dataList = ticked(travelDataset.m_arlData).map(asItCame);
      return { body: () => ({ travelDataset: { dataList } }) };
    },
  },

  title: ['Travel Details', 'ခရီး အချက်အလက်များ'],
  reversible: ['approved', 'rejected'],
  lookup: () => ({
    operation: 'serviceTravel/getSetupList',
    fields: { t1: destinationList },
    reply: rowsIn('datalist', setupEntry),
    callSite: 202,
  }),
  fields: (row, { listed }) => [
    applicantLine(row.empId, row.empName),
    [textField('Ref No.', row.refno), dayField('Applied Date', row.d3)],
    daysLine(row.d1, row.d2),
    [
      textField('INS,OUS,ITS', travelKinds[row.inouttype - 1] ?? ''),
      textField('Destination', nameIn(listed, row.destination)),
    ],
    [dayField('Planned Departure Date', row.d1), dayField('Planned Return Date', row.d2)],
    [timeField('Departure Time', row.fromtime), timeField('Return Time', row.totime)],
    [textField('Anticipated Total No. of Days', row.duration)],
    [textField('Purpose', row.description)],
    [textField('Mode of Travel', namesOf(row.transportion, travelModes))],
    [textField('Vehicle Use', namesOf(row.vehicleuse, vehicleUses))],
  ],
  attachments: ({ t7 }) => ({ form: 'travelRequest', names: attachmentsOf(t7) }),
  decision: (row, { verdict, user }) => ({
    operation: 'serviceTravel/saveTravelRequest',
    callSite: 203,
    body: () => ({
      ...travelBody({ ...row, status: verdict }, user),
      t2: knownKeys(row.transportion, travelModes),
      t3: knownKeys(row.vehicleuse, vehicleUses),
    }),
  }),
  closesWhenRefused: true,
};

function namesOf(keys: string, table: string[]): string {
  return keysIn(keys, table)
    .map((key) => table[key - 1])
    .join();
}

/** A key list in the table's order; nothing when it names no entry. */
function knownKeys(keys: string, table: string[]): string | undefined {
  return keyList(keysIn(keys, table), table) || undefined;
}
