import { computed, inject, linkedSignal, type Signal } from '@angular/core';
import type { Choice } from '@/components/forms/choice-list';
import { ReservationDays } from '@/pages/workplace/reservations/day';
import { type Entered, isTransport, type Reservation } from '@/pages/workplace/reservations/reservation';
import { resource } from '@/providers/resource';
import { TenantServer } from '@/providers/servers/tenant-server';
import { throwIfEnded } from '@/providers/session/session';
import { recordDay } from '@/providers/texts/time-texts';
import { Today } from '@/providers/today';
import { list, type Reader, record } from '@/records/reader';
import { setupEntry } from '@/records/requests/request';
import { bookingStatus, reservationSeat, reservationTypes } from '@/records/workplace/reservation';

/** The types, rooms and seats to choose from, and what is chosen: a new type clears the room, a new room the seat. */
export function placeChoices(stored: Signal<Reservation>, entered: Signal<Entered>) {
  const days = inject(ReservationDays);
  const server = inject(TenantServer);
  const today = inject(Today).day;
  const lookUp = <R>(operation: string, fields: object, reply: Reader<R>) =>
    server.readOrTell(`serviceReservation/${operation}`, fields, { reply, callSite: 319 });

  const type = computed(() => entered().type);
  const startTime = computed(() => entered().startTime);
  const endTime = computed(() => entered().endTime);
  const ownRoom = computed(() => (type() === stored().entered.type ? stored().room : undefined));
  const room = linkedSignal({ source: type, computation: () => ownRoom()?.syskey ?? 0 });
  const ownSeat = computed(() => (room() === ownRoom()?.syskey ? stored().seat : undefined));

  /** A room without a choice of seats: its first one stands for all. */
  const isWhole = computed(() => type() === reservationTypes.room);

  const types = resource({ loader: () => lookUp('getreservationtype', {}, record({ dataList: list(setupEntry) })) });
  const rooms = resource({
    params: () => (isTransport({ type: type() }) ? undefined : type()),
    loader: ({ params: t1 }) => lookUp('getRooms', { t1 }, list(setupEntry)),
  });
  /** The request for the seats names no day: their status is that of today. Of another day, its bookings tell it. */
  const otherDay = computed(() => {
    const day = recordDay(entered().day);
    return day === today() ? undefined : day;
  });
  const seats = resource({
    params: () => (room() ? { t1: room(), t2: startTime(), t3: endTime(), otherDay: otherDay() } : undefined),
    loader: async ({ params: { otherDay, ...asked } }) => {
      const [reply, booked] = await Promise.all([
        lookUp('getseatlist', asked, record({ datalist: list(reservationSeat) })),
        otherDay ? days.bookings(otherDay).catch(throwIfEnded) : [],
      ]);
      if (!reply || !otherDay) return reply;
      const taken = booked?.filter((booking) => isAt(booking, asked.t2, asked.t3)).map(({ seat }) => seat?.n1);
      return (
        taken && { datalist: reply.datalist.map((seat) => ({ ...seat, status: Number(taken.includes(seat.n1)) })) }
      );
    },
  });

  /** A booking's own seat is taken by itself, and so is free for it. */
  const seatList = computed(() => {
    const own = ownSeat();
    const listed = seats.value()?.datalist ?? [];
    const all = own && !listed.some(({ n1 }) => n1 === own.n1) ? [own, ...listed] : listed;
    return all.map((seat) => ({ ...seat, isTaken: seat.n1 !== own?.n1 && 'status' in seat && seat.status !== 0 }));
  });
  /** A seat that was chosen stays so at other times too, unless it is taken then. */
  const seatKey = linkedSignal<{ room: number; free?: number[] }, number>({
    source: () => ({
      room: room(),
      free: seats.value() && seatList().flatMap(({ n1, isTaken }) => (isWhole() || !isTaken ? n1 : [])),
    }),
    computation: ({ room, free }, previous) => {
      const chosen = previous?.source.room === room ? previous.value : (ownSeat()?.n1 ?? 0);
      return !free || free.includes(chosen) ? chosen : (free.at(0) ?? 0);
    },
  });
  const seat = computed(() => seatList().find(({ n1 }) => n1 === seatKey()));

  return {
    room,
    seatKey,
    seat,
    /** A stored reservation stays of its kind: the two kinds count their keys apart. */
    types: computed(() =>
      (types.value()?.dataList ?? [])
        .filter(({ syskey }) => !stored().syskey || isTransport({ type: syskey }) === isTransport(stored().entered))
        .map(choiceOf),
    ),
    rooms: computed(() => (rooms.value() ?? [ownRoom() ?? []].flat()).map(choiceOf)),
    seats: computed(() => seatList().map(({ t1, n1, isTaken }) => ({ name: t1, data: n1, disabled: isTaken }))),
    isLoading: computed(() => types.isLoading() || rooms.isLoading() || seats.isLoading()),
    /** True while the seat that goes with the chosen room is not known. */
    lacksSeats: computed(() => room() !== 0 && !seat() && !seats.value()),
    /** True when others have every seat of the room. */
    isFull: computed(() => seatList().length > 0 && !seat()),
    sources: { types, rooms, seats },
  };
}

/** Whether a booking takes its place at some time of a span. */
function isAt({ status, entered }: Reservation, startTime: string, endTime: string): boolean {
  return status !== bookingStatus.cancelled && entered.startTime < endTime && startTime < entered.endTime;
}

function choiceOf({ syskey, t2 }: { syskey: number; t2: string }): Choice<number> {
  return { name: t2, data: syskey };
}
