import { type Entered, isTransport, type Reservation } from '@/pages/workplace/reservations/reservation';
import type { Touched } from '@/providers/forms/touched';
import { sameIn } from '@/providers/requests/request-kind';
import { decimalHours } from '@/providers/requests/span';
import type { ThemeName } from '@/providers/screens/theme';
import { minutesOf, recordDay } from '@/providers/texts/time-texts';
import type { UserData } from '@/records/account/session';
import { bookingStatus, carStatus } from '@/records/workplace/reservation';

/** In what capacity the user saves: a new reservation, their own again, or any as an administrator. */
export type Saver = 'new' | 'owner' | 'admin';

/** A reservation as the form holds it when it is saved. */
export interface ReservationDraft extends Entered {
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
  return minutesOf(startTime) > minutesOf(endTime);
}

/** True when the server chooses the day, the room and the seat. */
export function isAutomatic(draft: Entered & { saver?: Saver }): boolean {
  return draft.saver === 'new' && !draft.isAdvanced && !isTransport(draft);
}

/** A draft on a reservation as it is `now`: what the user has not changed follows whoever has done so meanwhile. */
export function madeTo(
  now: Reservation | undefined,
  draft: ReservationDraft,
  stored: Reservation,
  touched: Touched,
): ReservationDraft {
  const partsOf = (reservation: Reservation) => inParts(asDraft(reservation, draft.saver));
  const { span, place, ...texts } = touched(inParts(draft), partsOf, { stored, now });
  return { ...span, ...place, ...texts };
}

export function asDraft({ entered, room, seat }: Reservation, saver: Saver): ReservationDraft {
  return { ...entered, saver, room: room?.syskey ?? 0, seat };
}

/** Times go together, and so do a room and its seat. Without one, a server may list a seat without a key. */
function inParts({ day, startTime, endTime, type, room, seat, ...texts }: ReservationDraft) {
  const place = { type, room, seat: seat?.n1 ? { t1: seat.t1, n1: seat.n1 } : undefined };
  return { span: { day, startTime, endTime }, place, ...texts };
}

/** Whether a reservation is what was sent. What its server chooses is not compared. */
export function isSame({ entered, room, seat }: Reservation, sent: ReservationDraft): boolean {
  if (!sameIn<Entered>('startTime', 'endTime', 'description')(entered, sent)) return false;
  if (isAutomatic(sent)) return entered.type === sent.type;
  if (isTransport(sent)) return sameIn<Entered>('day', 'from', 'to')(entered, sent);
  return entered.day === sent.day && (room?.syskey ?? 0) === sent.room && (seat?.n1 ?? 0) === (sent.seat?.n1 ?? 0);
}

/** An employee's save puts a reservation on the waiting list; an administrator's keeps its status. */
export function statusAfter({ status }: Reservation, draft: ReservationDraft): number | undefined {
  return draft.saver === 'admin' ? status : (isTransport(draft) ? carStatus : bookingStatus).waitlisted;
}

export interface Check {
  fails(draft: ReservationDraft, stored: Reservation): boolean;
  message: string;
  /** The field under which the message stands; without one it is a toast. */
  under?: 'from' | 'to';
}

const sameTimes = 'Start time and end time could not be same!';
const takesNoTime = ({ startTime, endTime }: ReservationDraft) => startTime === endTime;
const isNewBooking = (draft: ReservationDraft) => draft.saver === 'new' && !isTransport(draft);
/** A booking may still wait for the room that its server chooses. */
const awaitsRoom = ({ type }: ReservationDraft, { syskey, room, entered }: Reservation) =>
  !!syskey && !room && type === entered.type;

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
  {
    fails: (draft, stored) => !isTransport(draft) && !isAutomatic(draft) && !draft.room && !awaitsRoom(draft, stored),
    message: 'Please choose room!',
  },
];

export interface ReservationRequest {
  operation: string;
  fields: object;
  callSite: number;
}

export function saveRequest(stored: Reservation, draft: ReservationDraft, empSK: number): ReservationRequest {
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

function roomSave(stored: Reservation, draft: ReservationDraft, empSK: number): ReservationRequest {
  const { syskey, owner } = stored;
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
    n1: statusAfter(stored, draft),
    n2: draft.room,
    seatdatalist: [{ t1: draft.seat?.t1 ?? '', n1: draft.seat?.n1 ?? 0 }],
  };
  return { operation: 'saveRoomBooking', fields, callSite: 326 };
}

function carSave(stored: Reservation, draft: ReservationDraft, empSK: number): ReservationRequest {
  const { syskey, refNo } = stored;
  const { day, startTime, endTime } = draft;
  const inTens = (time: string) => 10 * Math.floor(minutesOf(time) / 10);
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
    n5: statusAfter(stored, draft),
    n8: inTens(startTime),
    n9: inTens(endTime),
  };
  return { operation: 'saveCarRequest', fields, callSite: 322 };
}
