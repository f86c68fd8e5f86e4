import { spanOfNow, formTime } from '@/providers/requests/span';
import { formDay, formNow } from '@/providers/texts/time-texts';
import type { UserData } from '@/records/account/session';
import {
  bookingStatus,
  type CarRequest,
  carStatus,
  reservationTypes,
  type RoomBooking,
} from '@/records/workplace/reservation';

export const reservationTitle = ['Reservation', 'Bookingလုပ်ခြင်း'] as const;

/** What users read for each status. */
const statusNames = { waitlisted: 'Waitlisted', confirmed: 'Confirmed', cancelled: 'Cancelled' };

/** A booking with the name of its room, where that is known. */
export type BookingRow = RoomBooking & { room?: string };

/** What the user can enter. The day is "yyyy-MM-dd", times are "HH:mm". */
export interface Entered {
  type: number;
  day: string;
  startTime: string;
  endTime: string;
  isAdvanced: boolean;
  from: string;
  to: string;
  description: string;
}

/** A room booking or a transport request in the same words. A new one has the key 0. */
export interface Reservation {
  syskey: number;
  refNo: string;
  owner: Pick<UserData, 'userId' | 'userName'>;
  /** The status code and its name, if it is a known one. */
  status?: number;
  statusName?: string;
  isConfirmed: boolean;
  takesUpdates: boolean;
  room?: { syskey: number; t2: string };
  seat?: { n1: number; t1: string };
  entered: Entered;
}

export function newReservation(owner: Reservation['owner'], moment = formNow()): Reservation {
  const { startDate: day, startTime, endTime } = spanOfNow(moment);
  return {
    syskey: 0,
    refNo: 'TBA',
    owner,
    isConfirmed: false,
    takesUpdates: true,
    entered: {
      type: reservationTypes.seat,
      day,
      startTime,
      endTime,
      isAdvanced: false,
      from: '',
      to: '',
      description: '',
    },
  };
}

export function ofBooking(row: BookingRow): Reservation {
  const type = row.type === reservationTypes.transport || !row.type ? reservationTypes.seat : row.type;
  return {
    ...common(row, row.n1, bookingStatus),
    owner: { userId: row.userid, userName: row.username },
    room: row.n2 ? { syskey: row.n2, t2: row.room ?? '' } : undefined,
    seat: row.seatdatalist.at(0),
    entered: { ...enteredOf(row, row.t1, row.t2), type, from: '', to: '' },
  };
}

export function ofCarRequest(row: CarRequest): Reservation {
  return {
    ...common(row, row.n5, carStatus),
    owner: { userId: row.empid, userName: row.empName },
    entered: { ...enteredOf(row, row.t8, row.t9), type: reservationTypes.transport, from: row.t13, to: row.t14 },
  };
}

export function isTransport({ type }: Pick<Entered, 'type'>): boolean {
  return type === reservationTypes.transport;
}

function common(
  { syskey, t6, n4 }: RoomBooking | CarRequest,
  code: number | undefined,
  codes: typeof bookingStatus | typeof carStatus,
) {
  const word = (Object.keys(statusNames) as (keyof typeof codes)[]).find((known) => codes[known] === code);
  return {
    syskey,
    refNo: t6,
    status: word && codes[word],
    statusName: word && statusNames[word],
    isConfirmed: word === 'confirmed',
    takesUpdates: n4 !== 1,
  };
}

function enteredOf({ t3, t5 }: RoomBooking | CarRequest, start: string, end: string) {
  return { day: formDay(t3), startTime: formTime(start), endTime: formTime(end), isAdvanced: false, description: t5 };
}
