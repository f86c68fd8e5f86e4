import { inject, Service } from '@angular/core';
import { addDays } from 'date-fns';
import { ofBooking, ofCarRequest, type Reservation } from '@/pages/workplace/reservations/reservation';
import { type ListReader, rowsIn, rowsOf } from '@/providers/lists/server-list';
import { TenantServer } from '@/providers/servers/tenant-server';
import { recordDayOf } from '@/providers/texts/time-texts';
import { list } from '@/records/reader';
import { carRequest, roomBooking } from '@/records/workplace/reservation';

/** Asks for the room bookings of a day, "yyyyMMdd". */
export function bookingsOf(t1: string) {
  return {
    operation: 'serviceReservation/getBookingByDate',
    fields: { t1 },
    reply: rowsOf(list(roomBooking), (rows) => rows.filter(({ syskey }) => syskey)),
  };
}

/** Asks for the transport requests of a day, "yyyyMMdd". */
export function carsOf(fromdate: string) {
  return {
    operation: 'serviceReservation/searchCarRequestByDate',
    fields: { fromdate },
    reply: rowsIn('data', carRequest),
  };
}

/** Today and the six days after it: where a server looks for a free place by itself. */
export function comingWeek(): string[] {
  return Array.from({ length: 7 }, (_, later) => recordDayOf(addDays(new Date(), later)));
}

/** Reads the reservations of a day for a screen that does not list them. */
@Service()
export class ReservationDays {
  private readonly server = inject(TenantServer);

  async bookings(day: string): Promise<Reservation[]> {
    return (await this.read(bookingsOf(day))).map(ofBooking);
  }

  async cars(day: string): Promise<Reservation[]> {
    return (await this.read(carsOf(day))).map(ofCarRequest);
  }

  private async read<R>(question: { operation: string; fields: object; reply: ListReader<R> }): Promise<R[]> {
    const { operation, fields, reply } = question;
    const answer = await this.server.readRows(operation, fields, { reply, isLook: true });
    if (!answer) throw new Error('Nobody knows what is reserved');
    return answer.rows;
  }
}
