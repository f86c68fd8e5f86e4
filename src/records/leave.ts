/** One leave request as the tenant server keeps it. Days are "yyyyMMdd" texts. */
export interface LeaveRecord {
  /** The record's key; 0 for a new request. */
  syskey: number;
  /** The applicant's employee key. */
  parentid: number;
  /** First and last day of the leave. */
  t1: string;
  t2: string;
  /** The day and the time ("HH:mm") of the request. */
  t3: string;
  t10: string;
  /** The reason. */
  t5: string;
  /** The applicant's remark. */
  t6: string;
  /** The names of the attachments, each followed by "||". */
  t7: string;
  /** The reference number; "TBA" until the server has given one. */
  t8: string;
  /** Who sent the record: user id, "-" and name. */
  t9: string;
  /** The reporting officer's reason for the decision. */
  t11: string;
  /** The colleague who takes over: employee id, "-" and name; "-" alone for nobody. */
  t12?: string;
  /** The leave type's key. */
  n1: number;
  /** Days of leave. */
  n2: number;
  /** The half of the last day that the leave ends with: 1 morning, 2 afternoon. */
  n4: number;
  /** The status code. */
  n5: number;
  /** The half of the first day that the leave begins with: 1 morning, 2 afternoon. */
  n8: number;
  /** How a casual leave was asked for: 1 by phone, 2 in advance; 0 for every other leave. */
  n17: number;
}

/** A leave request as lists get it back. */
export interface LeaveRow extends LeaveRecord {
  /** The applicant's user id, name and employee key. */
  empid: string;
  empName: string;
  empSK: number;
  /** The leave type's name and key. */
  type?: string;
  typeSK: number;
  /** "AM" or "PM" for `n8` and `n4`. */
  fromtime: string;
  totime: string;
  appliedtime: string;
  /** The day of the decision. */
  t4: string;
  apporveDate?: string;
  /** User id and name of who decided. */
  userid: string;
  username: string;
}

export interface LeaveType {
  syskey: number;
  caption: string;
  /** 1 when a request of this type needs an attachment. */
  n31: number | string;
}

/** A colleague who may take over during a leave. */
export interface HandoverPerson {
  empID: string;
  fullname: string;
  empsyskey: number;
  position: string;
  department: string;
}

/** One leave type in the summary of an employee; figures are texts. */
export interface LeaveBalance {
  /** The type's name. */
  t1: string;
  /** What adds up to the days that the employee has. */
  t2: string;
  t3: string;
  t4: string;
  /** The days used. */
  t5: string;
  /** First and last day of the period, as "yyyyMMdd". */
  t9: string;
  t10: string;
}

/** The requests of one status in the summary of an employee; figures are texts. */
export interface LeaveStatusCount {
  /** Number of requests. */
  t2: string;
  /** The status code. */
  t3: string;
  /** Their days. */
  t5: string;
}
