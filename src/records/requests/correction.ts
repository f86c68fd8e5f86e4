import { anything, number, record, text } from '../reader.ts';

/** What a correction is about, by its `type`: a record that lacks a time, or a time at no registered place. */
export const correctionTypes = { incomplete: 0, unregistered: 1 } as const;

/** An attendance record that a correction can be asked for. Offered for that, it has its days as "dd/MM/yyyy". */
export const correctableRecord = record({
  /** User id, name, employee key and rank of whose record it is. */
  empID: text,
  empName: text,
  empSyskey: number,
  position: text,
  /** Days and times of its time in and its time out; empty where there is none. */
  dateIn: text,
  timeIn: text,
  dateOut: text,
  timeOut: text,
  /** Of an unregistered time: "In" or "Out", and its key. */
  inoutType: text,
  inoutSyskey: number,
  /** What the server knows the record by. Both go back as they came. */
  incompleteBatchNo: anything,
  effectiveDate: anything,
});
export type CorrectableRecord = ReturnType<typeof correctableRecord>;

/** The request that an incomplete or an unregistered record be accepted. All its days are "yyyyMMdd" texts. */
export const attApproval = record({
  ...correctableRecord.fields,
  /** The request's key and its reference number; 0 and empty until the server has given them. */
  syskey: number,
  refNo: text,
  /** One of `correctionTypes`. Lists need not tell it: they hold one type each. */
  type: number,
  /** The status code. */
  status: number,
  /** The days of the request and of the decision. */
  appliedDate: text,
  approvedDate: text,
  /** The key of the registered place that is to apply. The server spells it so. */
  locatoinSK: number,
  reason: text,
  remark: text,
  /** User id and name of who saved it last: of a decided request, who decided. */
  userid: text,
  username: text,
  /** The hours. */
  t7: text,
});
export type AttApproval = ReturnType<typeof attApproval>;

/** What goes back with every decision on a correction. */
export function storedCorrection(correction: AttApproval) {
  const { syskey, refNo, appliedDate, empID, empName, empSyskey, timeIn, timeOut } = correction;
  return { syskey, refNo, appliedDate, empID, empName, empSyskey, timeIn, timeOut };
}

/** The day of an unregistered time. */
export function checkinoutdate({ inoutType, dateIn, dateOut }: CorrectableRecord): string {
  return inoutType === 'In' ? dateIn : dateOut;
}

/** The days as they are saved: a time in or out has that of its own side only; one that a record lacks is null. */
export function savedDays({ inoutType, dateIn, dateOut }: Pick<CorrectableRecord, 'inoutType' | 'dateIn' | 'dateOut'>) {
  if (inoutType === 'In') return { dateIn, dateOut: '' };
  if (inoutType === 'Out') return { dateIn: '', dateOut };
  return { dateIn: dateIn || null, dateOut: dateOut || null };
}
