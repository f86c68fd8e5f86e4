/** A notification as the tenant server lists it. */
export interface Notification {
  /** Its key. */
  n1: number;
  /** 0 until the user has read it. */
  n2: 0 | 1;
  t3: string;
  /** The time of day as "HH:mm". */
  t4: string;
  /** The day as "yyyyMMdd". */
  t5: string;
  /** 2 chat, 3 approval, 4 attendance. */
  notitype: number | string;
}
