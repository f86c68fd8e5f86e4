/*
 * Serves the reservation endpoints for desks, meeting rooms and cars from lists held in memory.
 * Rooms and seats are fixed, while bookings and car requests live in stores that are read through
 * the world, so an entry saved by one handler shows up in the answers of the others. Both ways of
 * saving a room booking end in the same check for an overlapping booking before anything is kept.
 * Car requests go through the same acceptance step but have no such check.
 */
import {
  bookingStatus,
  type CarRequest,
  carRequest,
  carStatus,
  type RoomBooking,
  roomBooking,
} from '../../../src/records/workplace/reservation.ts';
import { today } from '../../company/days.ts';
import type { Person } from '../../company/people.ts';
import { accept, keep, withdraw } from '../../company/requests/keeping.ts';
import { type Answers, type Body, nextKey, store, type World } from '../../company/world.ts';

/**
 * Keys follow the position, from 1 for Desk to 3 for Transportation. The `type` of a room refers
 * to them, so reordering the names would move the rooms to another type.
 */
const types = ['Desk', 'Meeting Room', 'Transportation'].map((t2, place) => ({ syskey: place + 1, t2 }));

/**
 * Each seat gets the key 10 * room key + position, so A3 in room 11 is 112 and the single seat of
 * room 21 is 210. Bookings are compared by seat key alone, without the room, so these keys must
 * stay unique; an eleventh seat in room 11 would get 120, which is Q1.
 */
const rooms = [
  { syskey: 11, type: 1, t2: 'Open Office', seats: ['A1', 'A2', 'A3', 'A4'] },
  { syskey: 12, type: 1, t2: 'Quiet Room', seats: ['Q1', 'Q2'] },
  { syskey: 21, type: 2, t2: 'Bagan', seats: ['Whole room'] },
  { syskey: 22, type: 2, t2: 'Inle', seats: ['Whole room'] },
].map((room) => ({ ...room, seats: room.seats.map((t1, place) => ({ t1, n1: 10 * room.syskey + place })) }));

/** Everybody's room bookings. It begins with three for today. */
export const bookings = store((world) =>
  [
    {
      by: 1003,
      room: rooms[1],
      t1: '09:00',
      t2: '12:00',
      t5: 'Writing the monthly report',
      n1: bookingStatus.waitlisted,
    },
    { by: 1002, room: rooms[2], t1: '10:30', t2: '11:30', t5: 'Sales meeting', n1: bookingStatus.confirmed },
    {
      by: 1010,
      room: rooms[0],
      t1: '13:00',
      t2: '17:30',
      t5: 'At the head office today',
      n1: bookingStatus.waitlisted,
    },
  ].map(({ by, room, ...fields }, place): RoomBooking => {
    const { userId: userid, userName: username } = world.company.person(by)!;
    // A starting booking takes the first seat of its room, so the one in the Quiet Room holds Q1,
    // key 120.
    const where = { n2: room.syskey, type: room.type, seatdatalist: [room.seats[0]] };
    return {
      ...fields,
      ...where,
      syskey: 601 + place,
      t6: `RB-${601 + place}`,
      userid,
      username,
      t3: today(world),
      n4: 0,
    };
  }),
);

/** Everybody's transport requests. It begins with two for today. */
export const carRequests = store((world) =>
  [
    { by: 1003, t8: '09:30', t9: '11:00', t14: 'Hlaing Tharyar', t5: 'Samples', n5: carStatus.confirmed },
    { by: 1005, t8: '14:00', t9: '15:15', t14: 'The bank', t5: '', n5: carStatus.waitlisted },
  ].map(({ by, ...fields }, place): CarRequest => {
    const { userId: empid, userName: empName } = world.company.person(by)!;
    return {
      ...fields,
      syskey: 601 + place,
      t6: `CR-${601 + place}`,
      empid,
      empName,
      t3: today(world),
      t13: 'Head Office',
      n4: 0,
    };
  }),
);

/**
 * Two bookings clash when each begins before the other ends, so one from 12:00 may follow one
 * until 12:00. Times are compared as text, which works only while they are written with two-digit
 * hours. Cancelled bookings hold no seat, and `but` leaves out the booking that is being changed,
 * which would otherwise clash with itself.
 */
export function reservationAnswers(world: World): Answers {
  /** The booking that has a seat at some time of a span. */
  const holder = (seat: number, { t1, t2, t3 }: Pick<RoomBooking, 't1' | 't2' | 't3'>, but = 0) =>
    bookings(world).find(
      (other) =>
        other.syskey !== but &&
        other.n1 !== bookingStatus.cancelled &&
        other.seatdatalist[0]?.n1 === seat &&
        other.t3 === t3 &&
        other.t1 < t2 &&
        t1 < other.t2,
    );

  // Checks the seat first and only then hands over to `accept`, whose callback builds the record.
  // Only the first seat sent is checked, and a request without a seat gets the same refusal as one
  // for a taken seat.
  const book = (sent: Body, person: Person | undefined) => {
    const asked = roomBooking(sent);
    const [seat] = asked.seatdatalist;
    if (!seat?.n1 || holder(seat.n1, asked, asked.syskey))
      return { state: false, msgDesc: 'This place is taken at that time.' };
    return accept(bookings(world), asked.syskey, person, ({ userId, userName }) => {
      const { t1, t2, t3, t5, n1, n2, seatdatalist } = asked;
      // A key of 0 or none marks a new booking; a changed one keeps its key and with it its `RB-`
      // number.
      const syskey = asked.syskey || nextKey(bookings(world), 601);
      const owner = { userid: asked.userid || userId, username: asked.username || userName };
      // The type comes from the room and not from the request, so the two can't disagree. `n2`
      // must be the key of a room in the list above, or the destructuring throws.
      const { type } = rooms.find((room) => room.syskey === n2)!;
      keep(bookings(world), {
        ...owner,
        syskey,
        t1,
        t2,
        t3,
        t5,
        t6: `RB-${syskey}`,
        n1,
        n2,
        n4: 0,
        type,
        seatdatalist,
      });
    });
  };

  // The same field means different things by endpoint: `t1` is a type for the rooms, a room for
  // the seats, a day for the bookings and a booking's key for the deletion. The replies differ in
  // shape too, some being bare arrays and others wrapped in `dataList`, `datalist` or `data`.
  return {
    'serviceReservation/getreservationtype': () => ({ state: true, dataList: types }),
    'serviceReservation/getRooms': ({ t1 }) =>
      rooms.filter(({ type }) => type === Number(t1)).map(({ syskey, t2 }) => ({ syskey, t2 })),
    // The request names no day.
    'serviceReservation/getseatlist': ({ t1, t2, t3 }) => ({
      datalist: (rooms.find(({ syskey }) => syskey === Number(t1))?.seats ?? []).map((seat) => ({
        ...seat,
        status: holder(seat.n1, { t1: String(t2), t2: String(t3), t3: today(world) }) ? 1 : 0,
      })),
    }),
    'serviceReservation/getBookingByDate': ({ t1 }) =>
      bookings(world)
        .filter(({ t3 }) => t3 === t1)
        .sort((a, b) => a.t1.localeCompare(b.t1)),
    'serviceReservation/saveRoomBooking': (body, { person }) => book(body, person),
    'serviceReservation/saveAutoRoomBooking': (body, { person }) => {
      // The day and the status stand after the spread, so they override whatever the request sends
      // for them.
      const asked = roomBooking({ ...body, t3: today(world), n1: bookingStatus.waitlisted });
      // Seats are tried in the order of the rooms. With the starting bookings, a desk from 14:00
      // to 15:00 skips A1, which is held from 13:00 to 17:30, and gets A2.
      const free = rooms
        .filter(({ type }) => type === asked.type)
        .flatMap(({ syskey, seats }) => seats.map((seat) => ({ n2: syskey, seatdatalist: [seat] })))
        .find(({ seatdatalist: [{ n1 }] }) => !holder(n1, asked));
      // When no seat is free, `free` is undefined and spreads to nothing, so `book` decides on the
      // seats as they were sent.
      return book({ ...asked, ...free }, person);
    },
    'serviceReservation/deleteRoomBooking': ({ t1 }, { person }) =>
      withdraw(bookings(world), ({ syskey, userid }) => syskey === t1 && userid === person?.userId),

    'serviceReservation/searchCarRequestByDate': ({ fromdate }) => ({
      state: true,
      data: carRequests(world).filter(({ t3 }) => t3 === fromdate),
    }),
    'serviceReservation/saveCarRequest': (body, { person }) =>
      accept(carRequests(world), body['syskey'], person, ({ userId, userName }) => {
        const { t3, t5, t8, t9, t13, t14, n4, n5 } = carRequest(body);
        // A missing key turns into NaN and a new request may send 0; both are falsy and lead to a
        // new key.
        const syskey = Number(body['syskey']) || nextKey(carRequests(world), 601);
        // A request that is already stored keeps its employee, whoever saves it; a new one finds
        // no match and takes the person from the callback.
        const { empid = userId, empName = userName } =
          carRequests(world).find((other) => other.syskey === syskey) ?? {};
        // `t6` is rebuilt from the key each time, so it stays the same through changes. The
        // deletion below finds the request by it.
        keep(carRequests(world), { syskey, empid, empName, t3, t5, t6: `CR-${syskey}`, t8, t9, t13, t14, n4, n5 });
      }),
    'serviceReservation/deleteOvertime': ({ t6, userId }) =>
      withdraw(carRequests(world), (request) => request.t6 === t6 && request.empid === userId),
  };
}
