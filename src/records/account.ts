import type { ServiceReply } from './session';

/** The user's own record, as the tenant server keeps it; the days are "yyyyMMdd" or empty. */
export interface EmployeeProfile {
  /** Key of the record. */
  syskey: number;
  empSK: number;
  /** The employee's ID. */
  t1: string;
  /** Name. */
  t2: string;
  phoneno: string;
  /** Department. */
  t3: string;
  /** NRC number. */
  t4: string;
  /** Date of birth. */
  t5: string;
  /** Address. */
  t6: string;
  /** E-mail address. */
  t7: string;
  /** The day from which the record holds. */
  t9: string;
  /** Pay level. */
  t10: string;
  /** Position. */
  t11: string;
  /** The day of joining. */
  t21: string;
  /** The user's reporting officers. */
  dataList: { t1: string; t2: string; t3: string }[];
}

/** An account with the device that it is signed in on. */
export interface LoginUserEntry {
  syskey: number;
  /** The sign-in id. */
  t1: string;
  /** The employee's ID. */
  t2: string;
  /** The employee's name. */
  t3: string;
  /** The device. */
  t4: string;
}
export interface LoginUserList extends ServiceReply {
  dataList: LoginUserEntry[];
  m_totalCount?: number;
}

/** A device that an account is known on. */
export interface DeviceEntry {
  /** The device's own id. */
  t1: string;
  /** 1 for the device that the account is bound to. */
  n1: number;
}
