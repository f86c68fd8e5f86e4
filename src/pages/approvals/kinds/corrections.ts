import { rowsIn } from '@/providers/lists/server-list';
import { recordToday, shownDay } from '@/providers/texts/time-texts';
import { type CheckinLocation, checkinLocation } from '@/records/attendance/locations';
import { asItCame } from '@/records/reader';
import { type AttApproval, correctionTypes, savedDays, storedCorrection } from '@/records/requests/correction';
import { statusCode } from '@/records/requests/request';
import {
  applicantLine,
  type ApprovalKind,
  dayField,
  daysText,
  type Deciding,
  textField,
  timeField,
} from './approval-kind';

type Kind = ApprovalKind<AttApproval, CheckinLocation>;

/** What a record of a bulk decision says where it has nothing to say. */
const blank = {
  approvedBy: '',
  createddate: '',
  domain: '',
  effectiveDate: '',
  fromdate: '',
  inoutType: '',
  modifieddate: '',
  position: '',
  roID: '',
  searchString: '',
  todate: '',
  autokey: 0,
  incompleteBatchNo: 0,
  inoutSyskey: 0,
  locatoinSK: 0,
  posSyskey: 0,
};

export const incomplete: Kind = {
  ...basis('attApprovaldataset', correctionTypes.incomplete, batchOf),
  icon: 'ios-remove-circle-outline',
  title: ['Incomplete Details', 'မပြည့်စုံ အချက်အလက်များ'],
  row: ({ refNo, empID, empName, dateIn, dateOut }) => ({
    id: refNo,
    userId: empID,
    name: empName,
    lines: [daysText(dateIn, dateOut)],
  }),
  fields: (row) => [
    applicantLine(row.empID, row.empName),
    [textField('Ref No.', row.refNo), dayField('Applied Date', row.appliedDate)],
    [dayField('Date In', row.dateIn), timeField('Time In', row.timeIn)],
    [dayField('Date Out', row.dateOut), timeField('Time Out', row.timeOut)],
    [textField('Reason', row.reason)],
    [textField('Remark', row.remark)],
  ],
};

export const unregistered: Kind = {
  ...basis('unregisterdataset', correctionTypes.unregistered, timeOf),
  icon: 'ios-alert-circle-outline',
  title: ['Unregister Details', 'နေရာမမှန် အချက်အလက်များ'],
  row: (row) => ({
    id: row.refNo,
    userId: row.empID,
    name: row.empName,
    lines: [`Type ~ ${row.inoutType}`, shownDay(checkdate(row))],
  }),
  lookup: ({ empSyskey }, { empSK }) => ({
    operation: 'serviceAttendance/getLocation',
    fields: { t1: empSK, empSK: empSyskey, type: '2' },
    reply: rowsIn('dataList', checkinLocation),
  }),
  fields: (row, { listed }) => [
    applicantLine(row.empID, row.empName),
    [textField('Ref No.', row.refNo), dayField('Applied Date', row.appliedDate)],
    [dayField('Check In/Out date', checkdate(row)), textField('Attendance Type', row.inoutType)],
    [textField('Location', listed.find(({ syskey }) => syskey === row.locatoinSK)?.t1 ?? '')],
    [textField('Reason', row.reason)],
    [textField('Remark', row.remark)],
  ],
};

/** What the two kinds have in common. `subject` is how a bulk decision names what is to be corrected. */
function basis(
  name: 'attApprovaldataset' | 'unregisterdataset',
  type: number,
  subject: (row: AttApproval) => object,
): Pick<Kind, 'bulk' | 'decision' | 'reversible' | 'set'> {
  return {
    set: (bundle) => ({ rows: bundle[name].dataList, total: bundle[name].totalCount }),
    bulk: {
      reversible: ['approved'],
      hidesRejectedTicks: true,
      decision(bundle, ticked, deciding) {
        const dataList = ticked(bundle[name].dataList).map((row) => ({
          ...blank,
          ...decided(row, deciding),
          ...subject(row),
          type,
          dateIn: row.dateIn || undefined,
          dateOut: row.dateOut || undefined,
        }));
        return { body: () => ({ [name]: { dataList } }) };
      },
    },
    reversible: ['approved', 'rejected'],
    decision: (row, deciding) => ({
      operation: 'serviceAttApproval/saveAttApprovalList',
      callSite: 206,
      body: () => ({ ...decided(row, deciding), ...batchOf(row), ...timeOf(row), ...savedDays(row), type }),
    }),
  };
}

/** What every decision on a correction says. */
function decided(row: AttApproval, { verdict, user }: Deciding): object {
  return {
    ...storedCorrection(row),
    reason: row.reason,
    remark: row.remark,
    userid: user.userId,
    username: user.userName,
    usersyskey: user.usersyskey,
    approvedDate: recordToday(),
    status: statusCode(verdict),
    recordStatus: 1,
  };
}

function batchOf({ incompleteBatchNo, effectiveDate }: AttApproval): object {
  return { incompleteBatchNo, effectiveDate };
}

function timeOf(row: AttApproval): object {
  const { inoutSyskey, inoutType, locatoinSK } = asItCame(row) as AttApproval;
  return { inoutSyskey, inoutType, locatoinSK };
}

/** The day of an unregistered time; none when that is neither a time in nor a time out. */
function checkdate({ inoutType, dateIn, dateOut }: AttApproval): string {
  return { In: dateIn, Out: dateOut }[inoutType] ?? '';
}
