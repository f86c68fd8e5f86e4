import { number, record, text } from '../reader.ts';

/** An employee as the lists to choose one from have them. */
export const employeeListItem = record({
  /** The ID that people write. */
  empID: text,
  fullname: text,
  empsyskey: number,
  position: text,
  department: text,
});
export type EmployeeListItem = ReturnType<typeof employeeListItem>;
