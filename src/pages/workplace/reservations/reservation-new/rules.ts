import { type Entered, isTransport, type Reservation } from '@/pages/workplace/reservations/reservation';
import { decimalHours, minuteOfDay } from '@/providers/requests/span';
import type { ThemeName } from '@/providers/screens/theme';
import { recordDay } from '@/providers/texts/time-texts';
import type { UserData } from '@/records/account/session';
import { bookingStatus, carStatus } from '@/records/workplace/reservation';

/** In what capacity the user saves: a new reservation, their own again, or any as an administrator. */
export type Saver = 'new' | 'owner' | 'admin';

/** A reservation as the form holds it when it is saved. */
export interface Draft extends Entered {
  saver: Saver;
  room: number;
  seat?: Reservation['seat'];
}

/** What the user may do with a reservation. Without a `saver` they cannot save it. */
export function rights(
  { syskey, owner, isConfirmed, takesUpdates, entered }: Reservation,
  user: Pick<UserData, 'userId' | 'admin'>,
  theme: ThemeName,
): { saver?: Saver; isLocked: boolean; canDelete: boolean } {
  if (!syskey) return { saver: 'new', isLocked: false, canDelete: false };
  const isOwn = owner.userId === user.userId;
  const isSettled = isConfirmed && !isTransport(entered);
  // Meant: the metro theme lets the owner change what takes no more updates.
  const canSave = !isSettled && (user.admin ? takesUpdates : isOwn && (takesUpdates || theme === 'metro-theme'));
  const saver = user.admin ? 'admin' : 'owner';
  return { saver: canSave ? saver : undefined, isLocked: !isOwn || isSettled, canDelete: isOwn && !isConfirmed };
}

export function endsBeforeStart({ startTime, endTime }: Entered): boolean {
  return minuteOfDay(startTime) > minuteOfDay(endTime);
}

/** True when the server chooses the day, the room and the seat. */
export function isAutomatic(draft: Entered & { saver?: Saver }): boolean {
  return draft.saver === 'new' && !draft.isAdvanced && !isTransport(draft);
}

/** Whether a reservation is the one that was to be made. What its server chooses is not compared. */
export function isMade(
  draft: Draft,
  { owner, isCancelled, entered, room, seat }: Reservation,
  userId: string,
): boolean {
  const isSameSpan = entered.startTime === draft.startTime && entered.endTime === draft.endTime;
  if (owner.userId !== userId || isCancelled || !isSameSpan) return false;
  if (isTransport(draft)) return entered.from.trim() === draft.from.trim() && entered.to.trim() === draft.to.trim();
  return isAutomatic(draft)
    ? entered.type === draft.type && entered.description.trim() === draft.description.trim()
    : room?.syskey === draft.room && (seat?.n1 ?? 0) === (draft.seat?.n1 ?? 0);
}

export interface Check {
  fails(draft: Draft): boolean;
  message: string;
  /** The field under which the message stands; without one it is a toast. */
  under?: 'from' | 'to';
}

const sameTimes = 'Start time and end time could not be same!';
const takesNoTime = ({ startTime, endTime }: Draft) => startTime === endTime;
const isNewBooking = (draft: Draft) => draft.saver === 'new' && !isTransport(draft);

/** The first that fails stops a save. */
export const checks: Check[] = [
  {
    fails: (draft) => endsBeforeStart(draft) && isTransport(draft) && draft.saver === 'owner',
    message: 'Please changechange time!',
  },
  { fails: endsBeforeStart, message: 'Please change time!' },
  { fails: (draft) => isTransport(draft) && !draft.from, message: 'Please fill from location!', under: 'from' },
  { fails: (draft) => isTransport(draft) && !draft.to, message: 'Please fill to location!', under: 'to' },
  { fails: (draft) => isTransport(draft) && takesNoTime(draft), message: sameTimes, under: 'to' },
  { fails: (draft) => isNewBooking(draft) && takesNoTime(draft), message: sameTimes },
  { fails: (draft) => isNewBooking(draft) && !draft.description.trim(), message: 'Please enter description!' },
  { fails: (draft) => !isTransport(draft) && !isAutomatic(draft) && !draft.room, message: 'Please choose room!' },
];

export interface ReservationRequest {
  operation: string;
  fields: object;
  callSite: number;
}

/** An employee's save puts a reservation on the waiting list; an administrator's keeps its status. */
export function saveRequest(stored: Reservation, draft: Draft, empSK: number): ReservationRequest {
  return (isTransport(draft) ? carSave : roomSave)(stored, draft, empSK);
}

export function deleteRequest({ syskey, refNo, owner, entered }: Reservation): ReservationRequest {
  return isTransport(entered)
    ? {
        operation: 'deleteOvertime',
        fields: { t6: refNo, userId: owner.userId, userName: owner.userName },
        callSite: 328,
      }
    : { operation: 'deleteRoomBooking', fields: { t1: syskey }, callSite: 327 };
}

function roomSave({ syskey, owner, status }: Reservation, draft: Draft, empSK: number): ReservationRequest {
  const asked = { t1: draft.startTime, t2: draft.endTime, t5: draft.description, n3: empSK };
  if (isAutomatic(draft))
    return { operation: 'saveAutoRoomBooking', fields: { ...asked, type: draft.type }, callSite: 326 };
  const fields = {
    ...asked,
    syskey,
    createddate: '',
    userid: owner.userId,
    username: owner.userName,
    t3: recordDay(draft.day),
    t4: '',
    n1: draft.saver === 'admin' ? status : bookingStatus.waitlisted,
    n2: draft.room,
    seatdatalist: [{ t1: draft.seat?.t1 ?? '', n1: draft.seat?.n1 ?? 0 }],
  };
  return { operation: 'saveRoomBooking', fields, callSite: 326 };
}

function carSave({ syskey, refNo, status }: Reservation, draft: Draft, empSK: number): ReservationRequest {
  const { day, startTime, endTime } = draft;
  const inTens = (time: string) => 10 * Math.floor(minuteOfDay(time) / 10);
  const fields = {
    syskey,
    parentId: empSK,
    t1: recordDay(day),
    t2: recordDay(day),
    t3: recordDay(day),
    t5: draft.description,
    t6: refNo,
    t7: decimalHours({ startDate: day, endDate: day, startTime, endTime }),
    t8: startTime,
    t9: endTime,
    t13: draft.from,
    t14: draft.to,
    n1: 2,
    n2: 0,
    n4: 0,
    n5: draft.saver === 'admin' ? status : carStatus.waitlisted,
    n8: inTens(startTime),
    n9: inTens(endTime),
  };
  return { operation: 'saveCarRequest', fields, callSite: 322 };
}
