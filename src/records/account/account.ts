import { list, number, record, text } from '../reader.ts';

/** An employee's record, as the tenant server keeps it; the days are "yyyyMMdd" or empty. */
export const employeeProfile = record({
  /** Key of the record. */
  syskey: number,
  empSK: number,
  /** The employee's ID. */
  t1: text,
  /** Name. */
  t2: text,
  phoneno: text,
  /** Department. */
  t3: text,
  /** NRC number. */
  t4: text,
  /** Date of birth. */
  t5: text,
  /** Address. */
  t6: text,
  /** E-mail address. */
  t7: text,
  /** File name of the photo. */
  t8: text,
  /** The day from which the record holds. */
  t9: text,
  /** Pay level. */
  t10: text,
  /** Position. */
  t11: text,
  /** The day of joining. */
  t21: text,
  /** Their reporting officers. */
  dataList: list(record({ t1: text, t2: text, t3: text })),
});
export type EmployeeProfile = ReturnType<typeof employeeProfile>;

/** An account with the device that it is signed in on. */
export const loginUserEntry = record({
  syskey: number,
  /** The sign-in id. */
  t1: text,
  /** The employee's ID. */
  t2: text,
  /** The employee's name. */
  t3: text,
  /** The device. */
  t4: text,
});
export type LoginUserEntry = ReturnType<typeof loginUserEntry>;

/** A device that an account is known on. */
export const deviceEntry = record({
  /** The device's own id. */
  t1: text,
  /** 1 for the device that the account is bound to. */
  n1: number,
});
export type DeviceEntry = ReturnType<typeof deviceEntry>;
