import type { Decision } from '@/pages/approvals/deciding/decision';
import { attachmentsOf } from '@/providers/requests/attachments';
import { overtimeDecision, spanFields, spanOf } from '@/providers/requests/overtime-kind';
import { decimalHours, hoursText, type Span, spanFault, spanMinutes } from '@/providers/requests/span';
import type { TextPair } from '@/providers/texts/language';
import { thousandSeparator } from '@/providers/texts/number-texts';
import { shownDay } from '@/providers/texts/time-texts';
import { asItCame } from '@/records/reader';
import type { OvertimeRow } from '@/records/requests/overtime';
import {
  applicantLine,
  type ApprovalKind,
  type ApproverChanges,
  dayField,
  daysLine,
  daysText,
  type Deciding,
  type Field,
  textField,
  timeField,
} from './approval-kind';

type Kind = ApprovalKind<OvertimeRow>;
type SetName = 'otdataset' | 'claimdataset' | 'earlydataset' | 'latedataset';

export const overtime = spanApproval('otdataset', 'Over Time', 'ios-timer-outline', [
  'Overtime Details',
  'အချိန်ပို အချက်အလက်များ',
]);

export const earlyOut = spanApproval('earlydataset', 'EarlyOut', 'ios-undo-outline', [
  'Early Out Details',
  'စောထွက်ရန် အချက်အလက်များ',
]);

export const lateArrival = spanApproval('latedataset', 'LateArrival', 'ios-redo-outline', [
  'Late Arrival Details',
  'နောက်ကျရန် အချက်အလက်များ',
]);

export const claim: Kind = {
  ...basis('claimdataset', ({ t1, t2, n2 }) => ({ start: t1, end: t2, amount: thousandSeparator(n2) })),
  icon: 'ios-create-outline',
  title: ['Claim Details', 'ငွေတောင်းခံလွှာ အချက်အလက်များ'],
  row: ({ t1, t2, t6, n2, empid, empName, type, currency }) => ({
    id: t6,
    userId: empid,
    name: empName,
    lines: [daysText(t1, t2), `${type} ( ${thousandSeparator(n2)} )${currency}`],
  }),
  fields: (row) => [
    applicantLine(row.empid, row.empName),
    [textField('Ref No.', row.t6), dayField('Applied Date', row.t3)],
    [textField('Claim Type', row.type)],
    daysLine(row.t1, row.t2),
    ...(row.type === 'Taxi Fare' ? [] : [timesLine(row), [textField('Hour', row.t7)]]),
    row.t13 || row.t14 ? [textField('From Place', row.t13), textField('To Place', row.t14)] : [],
    [textField('Amount', row.n2), textField('Currency Type', row.currency)],
    [textField('Description', row.t5)],
  ],
  attachments: ({ t10 }) => ({ form: 'claim', names: attachmentsOf(t10).slice(0, 1) }),
  decision(row, deciding) {
    const { t10, n2, n4 } = row;
    return decisionOn(row, deciding, { t10: t10.endsWith('||') ? t10 : `${t10}||`, n2, n4 });
  },
};

/** Overtime, early out or late arrival: the approver may move its days and reword its reason. */
function spanApproval(name: SetName, type: string, icon: string, title: TextPair): Kind {
  return {
    ...basis(name, ({ t1, t2 }) => ({ start: shownDay(t1), end: shownDay(t2), type })),
    icon,
    title,
    row: ({ t1, t2, t6, t7, empid, empName }) => ({
      id: t6,
      userId: empid,
      name: empName,
      lines: [`${daysText(t1, t2)}\u00a0${t7} Hrs`],
    }),
    fields(row, { changes }) {
      const span = changes.span ?? spanOf(row);
      const movable = (label: string, end: 'startDate' | 'endDate'): Field => ({
        ...dayField(label, span[end]),
        change: (day) => timeChange({ ...span, [end]: day }),
      });
      return [
        applicantLine(row.empid, row.empName),
        [textField('Ref No.', row.t6), dayField('Applied Date', row.t3)],
        [movable('Start Date', 'startDate'), movable('End Date', 'endDate')],
        timesLine(row),
        [name === 'otdataset' && textField('Hour', changes.span ? totalHour(span) : row.t7)],
        [hoursField('Submitted', row.t7), hoursField('Approved', row.approvedHrs)],
        [{ ...textField('Reason', changes.reason ?? row.t5), change: (reason: string) => ({ reason }) }],
      ];
    },
    decision(row, deciding, { changes: { span, hours = row.t7, reason = row.t5 } }) {
      const isSound = !!hours.trim() && !/Invalid (Date|Time)/.test(hours) && !(span && spanFault(span));
      const own = { ...(span && spanFields(span)), t5: reason, t7: hours, t10: '||', n2: 0, n4: '' };
      return { ...decisionOn(row, deciding, own), objection: isSound ? undefined : 'Invalid Time' };
    },
  };
}

/** What the four kinds have in common. `added` is what a row says in a bulk decision beyond what it came with. */
function basis(name: SetName, added: (row: OvertimeRow) => object): Pick<Kind, 'bulk' | 'reversible' | 'set'> {
  const reversible = ['approved', 'rejected'] as const;
  return {
    reversible,
    set: (bundle) => ({ rows: bundle[name].otList, total: bundle[name].totalCount }),
    bulk: {
      reversible,
      decision(bundle, ticked) {
        const rows = ticked(bundle[name].otList).map((row) => ({
          ...asItCame(row),
          ...added(row),
          applied: row.t3,
          checked: true,
        }));
        return { body: (t17) => ({ [name]: { otList: rows.map((row) => ({ ...row, t17 })) } }) };
      },
    },
  };
}

function decisionOn(row: OvertimeRow, { verdict }: Deciding, own: object): Decision {
  return {
    reason: { patience: 90_000 },
    operation: 'serviceOvertime/saveOvertime',
    callSite: 206,
    body: (t17) => ({ ...overtimeDecision(row, verdict), n1: row.typeSK, ...own, t17 }),
  };
}

/** A span of no length leaves the hours as they were. */
function timeChange(span: Span): ApproverChanges {
  return spanMinutes(span) > 0 ? { span, hours: decimalHours(span) } : { span };
}

/** "8:05(8.08hrs)", or what is wrong with the span. */
function totalHour(span: Span): string {
  return spanMinutes(span) > 0 ? hoursText(span).replace(/^0/, '') : hoursText(span);
}

function timesLine({ t8, t9 }: OvertimeRow): (Field | false)[] {
  return [!!t8 && timeField('Start Time', t8), !!t9 && timeField('End Time', t9)];
}

function hoursField(which: string, hours: string): Field {
  return textField(`${which} ${Number(hours) <= 1 ? 'Hour' : 'Hours'}`, hours);
}
