import { list, number, record, text } from '../reader.ts';
import { isDecided, requestStatus } from './request.ts';

/** The code tables of a journey. The key of an entry is its place, from 1. */
export const travelKinds = ['INS', 'OUS', 'ITS'];
export const travelModes = ['By Air', 'By Road', 'By Rail', 'By Ship'];
export const vehicleUses = ["Office's Vehicle", 'Public Transportation', 'By Own Vehicle(state reason)'];

/** The code of the tenant's setup list that holds the destinations. */
export const destinationList = 'PYM022';

/** The journey of a travel request. */
const travelDetail = record({
  /** The days of departure and return, as "yyyyMMdd". */
  t1: text,
  t2: text,
  /** How many days that makes. */
  t3: number,
  /** The purpose. */
  t4: text,
  /** The times of departure and return, as "HH:mm". */
  t5: text,
  t6: text,
  /** The keys of the kind of travel and of the destination. */
  n1: number,
  n2: number,
});

/** One travel request as the tenant server gives it back. */
export const travelRequest = record({
  /** The record's key; 0 for a new request. */
  syskey: number,
  /** The reference number. */
  t1: text,
  /** The modes of travel and the uses of vehicles, as key lists. */
  t2: text,
  t3: text,
  /** The names of the attachments, each followed by "||". */
  t7: text,
  /** The status code. */
  status: number,
  /** The days of the request and of the decision, as "yyyyMMdd". */
  createddate: text,
  t4: text,
  /** User id and name of who decided. */
  userid: text,
  username: text,
  /** The one journey. */
  travelDetailList: list(travelDetail),
  /** The one applicant, with the employee key as `n1`. */
  junEmployeeList: list(record({ employeeID: text, employeeName: text, n1: number })),
});
export type TravelRequest = ReturnType<typeof travelRequest>;

/** A travel request with its journey and its applicant in one flat record. */
export function travelRow(request: TravelRequest) {
  const journey = request.travelDetailList.at(0) ?? travelDetail({});
  const applicant = request.junEmployeeList.at(0);
  const status = requestStatus(request.status);
  return {
    syskey: request.syskey,
    refno: request.t1,
    /** Whatever is not decided counts as submitted. */
    status: status && isDecided(status) ? status : 'submitted',
    /** The applicant's user id, name and employee key. */
    empId: applicant?.employeeID ?? '',
    empName: applicant?.employeeName ?? '',
    junemp: applicant?.n1 ?? 0,
    /** Who decided, and on which day. */
    approvedName: [request.userid, request.username].filter(Boolean).join('_'),
    approvedDate: request.t4,
    inouttype: journey.n1,
    destination: journey.n2,
    transportion: request.t2,
    vehicleuse: request.t3,
    /** The days of departure, of return and of the request. */
    d1: journey.t1,
    d2: journey.t2,
    d3: request.createddate,
    fromtime: journey.t5,
    totime: journey.t6,
    duration: journey.t3,
    description: journey.t4,
    t7: request.t7,
  };
}
export type TravelRow = ReturnType<typeof travelRow>;

/** The keys of a code table that a key list names, in the table's order. */
export function keysIn(keyList: string, table: readonly string[]): number[] {
  const named = keyList.split(',').map(Number);
  return table.map((_, place) => place + 1).filter((key) => named.includes(key));
}

/** Keys in their order, each followed by a comma; only a list of the whole table ends without one. */
export function keyList(keys: readonly number[], table: readonly string[]): string {
  const chosen = keysIn(keys.join(), table);
  return chosen.length === table.length ? chosen.join() : chosen.map((key) => `${key},`).join('');
}
