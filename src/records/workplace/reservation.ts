import { list, number, optional, record, text } from '../reader.ts';

/** The reservation types with a fixed meaning: a room with seats to choose, a room without, and transport. */
export const reservationTypes = { seat: 1, room: 2, transport: 3 } as const;

/** The status codes. The two kinds number them differently. */
export const bookingStatus = { waitlisted: 0, confirmed: 1, cancelled: 2 } as const;
export const carStatus = { waitlisted: 1, confirmed: 2, cancelled: 3 } as const;

/** A seat by key and name. Any `status` but 0 means that it is taken. */
export const reservationSeat = record({ n1: number, t1: text, status: number });

export const roomBooking = record({
  syskey: number,
  /** User id and name of its owner. */
  userid: text,
  username: text,
  /** Start and end as "HH:mm", and the day as "yyyyMMdd". */
  t1: text,
  t2: text,
  t3: text,
  /** The description. */
  t5: text,
  /** The reference. */
  t6: text,
  /** The status code. */
  n1: optional(number),
  /** The key of the room. */
  n2: number,
  /** 1 when no update is offered. */
  n4: number,
  /** The key of the reservation type. */
  type: number,
  /** Only the first seat counts. */
  seatdatalist: list(record({ t1: text, n1: number })),
});
export type RoomBooking = ReturnType<typeof roomBooking>;

/** A request for transport. */
export const carRequest = record({
  syskey: number,
  /** User id and name of its owner. */
  empid: text,
  empName: text,
  /** The day, "yyyyMMdd". */
  t3: text,
  /** The description. */
  t5: text,
  /** The reference. */
  t6: text,
  /** Start and end, "HH:mm". */
  t8: text,
  t9: text,
  /** From where, and where to. */
  t13: text,
  t14: text,
  /** 1 when no update is offered. */
  n4: number,
  /** The status code. */
  n5: optional(number),
});
export type CarRequest = ReturnType<typeof carRequest>;
