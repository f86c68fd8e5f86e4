import { list, record, text } from './reader.ts';
import { resultReply } from './account/session.ts';

/** Whether the payslips may be shown, and the days that their list begins with, as "yyyyMMdd". */
export const payslipPeriod = record({ ...resultReply.fields, payfrom: text, payto: text });
export type PayslipPeriod = ReturnType<typeof payslipPeriod>;

/** A line's label, and its amount: a decimal number or any other text. */
const payslipLine = record({ description: text, amount: text });

/** One payslip. Its texts, also those of its lines, travel as Base64. */
export const payslipRecord = record({
  period: text,
  empName: text,
  empId: text,
  encodepayrollPreviewList: list(payslipLine),
});
export type PayslipRecord = ReturnType<typeof payslipRecord>;
