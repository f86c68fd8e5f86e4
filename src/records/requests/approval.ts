import { attApproval } from './correction.ts';
import { dailyLogEntry } from '../attendance/daily-log.ts';
import { leaveRow } from './leave.ts';
import { overtimeRow } from './overtime.ts';
import { anything, flag, list, number, record, text } from '../reader.ts';
import { trainingRequest } from './training.ts';
import { travelRequest } from './travel.ts';

/** The request of an employee that their profile be changed. */
const profileChangeRequest = record({
  syskey: number,
  /** Key, ID and name of the employee. */
  empSK: number,
  empid: text,
  empname: text,
  /** What is asked for: e-mail address, address, date of birth as "yyyyMMdd", and NRC number. */
  t1: text,
  t2: text,
  t3: text,
  t4: text,
  /** The department. */
  t5: text,
  /** File name of the new photo; empty when the request brings none. */
  t8: text,
  /** The server's own; a decision sends it back. */
  n1: anything,
  /** The status code. */
  n2: number,
});
export type ProfileChangeRequest = ReturnType<typeof profileChangeRequest>;

/** What a profile says now. */
export const currentProfile = record({
  /** NRC number, date of birth as "yyyyMMdd", address and e-mail address. */
  t4: text,
  t5: text,
  t6: text,
  t7: text,
  /** File name of the photo. */
  t8: text,
});
export type CurrentProfile = ReturnType<typeof currentProfile>;

const overtimeSet = record({ otList: list(overtimeRow), totalCount: number });
const correctionSet = record({ dataList: list(attApproval), totalCount: number });

/** An approver's requests of one status: a set for each kind, spelled as the server does. */
export const approvalBundle = record({
  otdataset: overtimeSet,
  claimdataset: overtimeSet,
  earlydataset: overtimeSet,
  latedataset: overtimeSet,
  /** `data` is shown, `dataList` goes back with a decision. */
  leavedataset: record({ data: list(leaveRow), dataList: list(leaveRow), totalCount: number }),
  /** `dataList` is shown, `m_arlData` goes back with a decision. */
  travelDataset: record({ dataList: list(travelRequest), m_arlData: list(travelRequest), totalCount: number }),
  traingRequestDataset: record({ dataList: list(trainingRequest), totalCount: number }),
  attApprovaldataset: correctionSet,
  unregisterdataset: correctionSet,
  dailylog: record({ res: list(dailyLogEntry), totalcount: number }),
  tempdataset: record({ datalist: list(profileChangeRequest), data: list(profileChangeRequest), totalCount: number }),
  /** True when the approver may reverse these decisions. */
  admin: flag,
});
export type ApprovalBundle = ReturnType<typeof approvalBundle>;
