import type { LastRecord } from './attendance';
import type { MenuItem } from './menu';
import type { ServiceReply } from './session';

/** The tenant's rules for time in, time out and check-in. */
export interface AttendanceFlags {
  /** Folders of check-in and of time in/out photos on the file store. */
  checkInlink: string;
  timeInlink: string;
  /** Whether a check-in, and a time in or out, may have a photo. */
  flagcheckin: boolean;
  flagtimein: boolean;
  /** Whether the user's shift has an end, and that end as "HH:mm". */
  shifttimeoutflag: boolean;
  shifttimeout: string;
  /** Whether users are reminded between `start` and `end`, as "HHmmss"; `end` also ends the office day. */
  reminderflag: boolean;
  start: string;
  end: string;
  /** Whether an automatic time in/out is offered. */
  autoTimeIn: boolean;
  /** "true" on a working day. */
  msgDesc: string;
  /** False while today's work is not done with. */
  state: boolean;
}

/** Everything that the home screen shows, in one reply. A server may leave parts out. */
export interface HomeServiceData extends ServiceReply {
  lastrecord?: LastRecord;
  flag?: Partial<AttendanceFlags>;
  menudata?: MenuItem[];
  footer?: { submenu?: MenuItem[] }[];
  approvalnoticount?: {
    state: boolean;
    /** Requests that wait for the user's decision. */
    totalCount: number;
    /** The counts on the team tile. */
    t1: number;
    pageSize: number;
  };
  requestnoticount?: { totalcount: number };
}

/** The footer's two rows, each with the entry that leads to the other. */
export interface FooterRows {
  data1: MenuItem[];
  data2: MenuItem[];
}
