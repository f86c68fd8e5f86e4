import { bookings, carRequests } from '@sandbox/areas/workplace/reservations';
import { Sandbox } from '@sandbox/sandbox';
import { TestBed } from '@angular/core/testing';
import { addDays } from 'date-fns';
import { page } from 'vitest/browser';
import { Events } from '@/providers/events';
import { Navigation } from '@/providers/screens/navigation';
import { formDayOf, recordDayOf } from '@/providers/texts/time-texts';
import {
  bookingStatus,
  type CarRequest,
  carRequest,
  type RoomBooking,
  roomBooking,
} from '@/records/workplace/reservation';
import { saveOnBadNetwork } from '@/testing/bad-network';
import { choose } from '@/testing/choose';
import { button } from '@/testing/controls';
import { administrator, openScreen } from '@/testing/open-screen';
import { pick } from '@/testing/requests';
import { loseReply, sentTo, serverError, tellNoneInWords } from '@/testing/servers';
import { newReservation, ofBooking, ofCarRequest, type Reservation } from './reservation';
import { asDraft, checks, type ReservationDraft, rights, saveRequest } from './reservation-new/rules';

const bookingsOf = 'serviceReservation/getBookingByDate';
const me = { userId: 'V-003', userName: 'Ma Aye Chan' };
const draft: ReservationDraft = {
  ...newReservation(me).entered,
  saver: 'new',
  room: 0,
  startTime: '09:09',
  endTime: '10:59',
  description: 'Work',
};
const trip = { type: 3, from: 'A', to: 'B' };

describe('the rules of a reservation', () => {
  const room = (fields: object) => ofBooking(roomBooking({ syskey: 1, userid: me.userId, ...fields }));
  const car = (fields: object) => ofCarRequest(carRequest({ syskey: 1, empid: me.userId, ...fields }));

  it.each([
    ['an own waiting booking', room({ n1: 0 }), false, 'default-theme', ['owner', false, true]],
    ['a confirmed booking', room({ n1: '1' }), true, 'default-theme', [undefined, true, false]],
    ['a confirmed own trip', car({ n5: 2 }), false, 'default-theme', ['owner', false, false]],
    ["another's trip", car({ empid: 'V-009' }), false, 'metro-theme', [undefined, true, false]],
    [
      "another's booking, for an administrator",
      room({ userid: 'V-009' }),
      true,
      'default-theme',
      ['admin', true, false],
    ],
    ['one that takes no update', room({ n4: 1 }), false, 'light-theme', [undefined, false, true]],
    ['the same in the metro theme', room({ n4: 1 }), false, 'metro-theme', ['owner', false, true]],
  ] as const)('has the rights for %s', (_, reservation, admin, theme, [saver, isLocked, canDelete]) => {
    expect(rights(reservation, { ...me, admin }, theme)).toEqual({ saver, isLocked, canDelete });
  });

  it.each<[Partial<ReservationDraft>, string | undefined]>([
    [{}, undefined],
    [{ endTime: '08:00' }, 'Please change time!'],
    [{ ...trip, endTime: '08:00', saver: 'owner' }, 'Please changechange time!'],
    [{ ...trip, to: '', endTime: '09:09' }, 'Please fill to location!'],
    [{ description: ' ' }, 'Please enter description!'],
    [{ isAdvanced: true }, 'Please choose room!'],
    [{ saver: 'owner', room: 11, endTime: '09:09', description: '' }, undefined],
  ])('checks %j', (changes, message) => {
    const stored = newReservation(me);
    expect(checks.find((check) => check.fails({ ...draft, ...changes }, stored))?.message).toBe(message);
  });

  it('lets a booking wait for its room, unless it had one or is of another type now', () => {
    const messageFor = (stored: Reservation, changes = {}) =>
      checks.find((check) => check.fails({ ...asDraft(stored, 'owner'), room: 0, ...changes }, stored))?.message;
    const waiting = room({ type: 1 });
    expect(messageFor(waiting)).toBeUndefined();
    expect(messageFor(waiting, { type: 2 })).toBe('Please choose room!');
    expect(messageFor(room({ type: 1, n2: 11 }))).toBe('Please choose room!');
  });

  it('sends the minutes of a trip rounded down, and an automatic booking without a day', () => {
    expect(saveRequest(newReservation(me), { ...draft, ...trip }, 7).fields).toMatchObject({
      t6: 'TBA',
      t7: '1.83',
      n5: 1,
      n8: 540,
      n9: 650,
    });
    expect(saveRequest(newReservation(me), draft, 7).fields).toEqual({
      t1: '09:09',
      t2: '10:59',
      t5: 'Work',
      n3: 7,
      type: 1,
    });
  });
});

describe('reservations', () => {
  it('shows bookings without their rooms, and deletes one', async () => {
    await openScreen('ReservationListPage', undefined, {
      prepare: (server) => server.on('serviceReservation/getRooms', serverError),
    });
    await page.getByText('09:00 AM ~ 12:00 PM').click();
    await button('Delete').click();
    await button('Yes').click();
    await expect.element(page.getByText('1:00 PM ~ 5:30 PM')).toBeVisible();
    await expect.element(page.getByText('09:00 AM ~ 12:00 PM')).not.toBeInTheDocument();
  });

  it('still names the rooms when the bookings are read again', async () => {
    const { server } = await openScreen('ReservationListPage');
    await expect.element(button(/Room - Quiet Room/)).toBeVisible();
    server.on('serviceReservation/getRooms', serverError);
    bookings(server)[0].t1 = '08:15';
    TestBed.inject(Events).publish('reservation', 'reservationRoom');
    await expect.element(button(/08:15 AM.*Room - Quiet Room/)).toBeVisible();
  });

  it('keeps the seat of a booking although an earlier one is free', async () => {
    const { server } = await openScreen('ReservationListPage', undefined, {
      prepare: (server) => (bookings(server)[0].seatdatalist = [{ t1: 'Q2', n1: 121 }]),
    });
    await page.getByText('Room - Quiet Room, Seat - Q2').click();
    await expect.poll(() => document.querySelectorAll('page-reservation-new ion-select-option').length).toBe(6);
    await button('Update').click();
    await expect
      .poll(() => server.requests.find(({ operation }) => operation.endsWith('saveRoomBooking'))?.body)
      .toMatchObject({ syskey: 601, n2: 12, seatdatalist: [{ t1: 'Q2', n1: 121 }] });
  });

  it('keeps the room that a waiting booking has got since its form was opened', async () => {
    const waiting = { n1: 0, n2: 0, type: 1, seatdatalist: [{ t1: '', n1: 0 }] };
    const prepare = (server: Sandbox) => void Object.assign(bookings(server)[0], waiting);
    const { server } = await openScreen('ReservationListPage', undefined, { prepare });
    await page.getByText('09:00 AM ~ 12:00 PM').click();
    await page.getByRole('textbox', { name: /^Description/ }).fill('Accounts');
    const given = { n2: 11, seatdatalist: [{ t1: 'A2', n1: 112 }] };
    Object.assign(bookings(server)[0], given);
    await button('Update').click();
    await expect.poll(() => sentTo(server, 'saveRoomBooking')).toMatchObject([{ ...given, t5: 'Accounts' }]);
  });

  it('shows the status of a room and of a car, which number it differently, and none of a new one', async () => {
    const { server } = await openScreen('ReservationNewPage', {});
    const status = page.getByLabelText('Status');
    await expect.element(button('Save')).toBeVisible();
    expect(status.elements()).toEqual([]);
    const show = (type: 0 | 1, data: RoomBooking | CarRequest) =>
      TestBed.inject(Navigation).setRoot('ReservationNewPage', { type, passData: { data } });
    await show(0, { ...bookings(server)[0], n1: 2 });
    await expect.element(status).toHaveValue('Cancelled');
    await show(1, { ...carRequests(server)[0], n5: 2 });
    await expect.element(status).toHaveValue('Confirmed');
  });

  it('clears the room with a new type, and takes the first free seat of a new room', async () => {
    const { server } = await openScreen('ReservationListPage', undefined, {
      prepare: (server) => (bookings(server)[2].t1 = '08:00'),
    });
    await page.getByText('09:00 AM ~ 12:00 PM').click();
    await choose('Type', 'Meeting Room');
    await button('Update').click();
    await expect.element(page.getByText('Please choose room!')).toBeVisible();
    await choose('Type', 'Desk');
    await choose('Room', 'Open Office');
    await button('Update').click();
    await expect.poll(() => bookings(server)[0]).toMatchObject({ n2: 11, seatdatalist: [{ t1: 'A2' }] });
  });

  it('begins with a type that there is, where an organisation has no desks', async () => {
    const dataList = [
      { syskey: 2, t2: 'Meeting Room' },
      { syskey: 3, t2: 'Transportation' },
    ];
    const prepare = (server: Sandbox) => server.on('serviceReservation/getreservationtype', () => ({ dataList }));
    const { server } = await openScreen('ReservationNewPage', {}, { prepare });
    await page.getByLabelText('Description').fill('Work');
    await pick('Start Time', '08:00');
    await pick('End Time', '17:00');
    await button('Save').click();
    await expect.poll(() => sentTo(server, 'saveAutoRoomBooking')).toMatchObject([{ type: 2 }]);
  });

  it('turns to the day and the kind of what was saved', async () => {
    await openScreen('ReservationListPage');
    await button('New reservation').click();
    await choose('Type', 'Transportation');
    await pick('Booking Date', formDayOf(addDays(new Date(), 3)));
    await page.getByLabelText('From').fill('Office');
    await page.getByLabelText('To').fill('Bank');
    await page.getByLabelText('Description').fill('Work');
    await pick('Start Time', '06:00');
    await pick('End Time', '07:00');
    await button('Save').click();
    await expect.element(page.getByText('Office ~ Bank')).toBeVisible();
  });

  it('turns to today for a desk whose day was chosen, and given up with "Advanced"', async () => {
    await openScreen('ReservationListPage');
    await button('New reservation').click();
    await page.getByRole('checkbox', { name: 'Advanced' }).click();
    await pick('Booking Date', formDayOf(addDays(new Date(), 3)));
    await page.getByRole('checkbox', { name: 'Advanced' }).click();
    await page.getByLabelText('Description').fill('Work');
    await pick('Start Time', '06:00');
    await pick('End Time', '07:00');
    await button('Save').click();
    await expect.element(page.getByText('06:00 AM ~ 07:00 AM')).toBeVisible();
  });

  it('takes no seat that somebody else has at the chosen time', async () => {
    const prepare = (server: Sandbox) =>
      server.on('serviceReservation/getseatlist', ({ t3 }) => ({
        datalist: [{ n1: 1, t1: 'A1', status: t3 === '17:00' ? 1 : 0 }],
      }));
    const { server } = await openScreen('ReservationNewPage', {}, { prepare });
    await page.getByRole('checkbox', { name: 'Advanced' }).click();
    await page.getByLabelText('Description').fill('Work');
    await choose('Room', 'Open Office');
    const seat = button(/^Seat.*A1/);
    await expect.element(seat).toBeInTheDocument();
    await pick('Start Time', '08:00');
    await pick('End Time', '17:00');
    await expect.element(seat).not.toBeInTheDocument();
    await button('Save').click();
    await expect.element(page.getByText(/All seats are taken/)).toBeVisible();
    await pick('End Time', '16:00');
    await expect.element(seat).toBeInTheDocument();
    await button('Save').click();
    await expect
      .poll(() => sentTo(server, 'saveRoomBooking'))
      .toMatchObject([{ t2: '16:00', seatdatalist: [{ t1: 'A1', n1: 1 }] }]);
  });

  it('judges the seats of another day by its bookings, and books nothing while those are unknown', async () => {
    const day = recordDayOf(addDays(new Date(), 1));
    const prepare = (server: Sandbox) => {
      const [mine, , his] = bookings(server);
      // Today one seat is taken all day; tomorrow the first one is taken in the morning, and the second one was given up.
      const others = { ...his, t1: '08:00', t2: '12:00' };
      Object.assign(his, { t1: '00:00', t2: '23:59', seatdatalist: [{ t1: 'A3', n1: 112 }] });
      bookings(server).push(
        { ...others, syskey: 701, t3: day, seatdatalist: [{ t1: 'A1', n1: 110 }] },
        { ...others, syskey: 702, t3: day, seatdatalist: [{ t1: 'A2', n1: 111 }], n1: bookingStatus.cancelled },
        { ...mine, syskey: 703, t3: day, t1: '13:00', t2: '14:00', seatdatalist: [{ t1: 'A2', n1: 111 }] },
      );
    };
    const { server } = await openScreen('ReservationNewPage', {}, { prepare });
    await page.getByRole('checkbox', { name: 'Advanced' }).click();
    await expect.element(button(/^Seat/)).toBeInTheDocument();
    await expect.element(page.getByText('Not loaded. Tap to try again.')).not.toBeInTheDocument();
    await page.getByLabelText('Description').fill('Work');
    await pick('Start Time', '09:00');
    await pick('End Time', '13:00');
    await choose('Room', 'Open Office');
    await expect.element(button(/^Seat.*A1/)).toBeInTheDocument();

    server.on(bookingsOf, serverError);
    await pick('Booking Date', formDayOf(addDays(new Date(), 1)));
    await expect.element(page.getByText('Not loaded. Tap to try again.')).toBeInTheDocument();
    await button('Save').click();
    await expect.element(page.getByText(/The seats are not loaded yet/)).toBeVisible();
    server.restore(bookingsOf);
    await button('Save').click();
    await expect.element(button(/^Seat.*A2/)).toBeInTheDocument();
    await button('Save').click();
    await expect
      .poll(() => sentTo(server, 'saveRoomBooking'))
      .toMatchObject([{ t3: day, seatdatalist: [{ t1: 'A2' }] }]);
  });

  it('books a seat on a day without bookings, also where the server has words for that', async () => {
    const prepare = (server: Sandbox) => tellNoneInWords(server, bookingsOf);
    const { server } = await openScreen('ReservationNewPage', {}, { prepare });
    await page.getByRole('checkbox', { name: 'Advanced' }).click();
    await page.getByLabelText('Description').fill('Work');
    await pick('Start Time', '09:00');
    await pick('End Time', '13:00');
    await pick('Booking Date', formDayOf(addDays(new Date(), 1)));
    await choose('Room', 'Open Office');
    await expect.element(button(/^Seat.*A1/)).toBeInTheDocument();
    await button('Save').click();
    await expect.poll(() => sentTo(server, 'saveRoomBooking')).toHaveLength(1);
  });

  it('books nothing on a refusal in place of the seats', async () => {
    const refusal = () => ({ state: false, msgDesc: 'Session expired' });
    const prepare = (server: Sandbox) => server.on('serviceReservation/getseatlist', refusal);
    const { server } = await openScreen('ReservationNewPage', {}, { prepare });
    await page.getByRole('checkbox', { name: 'Advanced' }).click();
    await page.getByLabelText('Description').fill('Work');
    await pick('Start Time', '08:00');
    await pick('End Time', '17:00');
    await choose('Room', 'Open Office');
    await expect.element(page.getByText('Session expired')).toBeVisible();
    await button('Save').click();
    await expect.element(page.getByText(/The seats are not loaded yet/)).toBeVisible();
    expect(sentTo(server, 'saveRoomBooking')).toEqual([]);
  });

  it.each([
    ['desk', 'saveAutoRoomBooking', bookings],
    ['car', 'saveCarRequest', carRequests],
  ] as const)('reserves a %s once although the answer is lost', async (kind, operation, reservations) => {
    const prepare = (server: Sandbox) => tellNoneInWords(server, bookingsOf);
    const { server } = await openScreen('ReservationNewPage', {}, { prepare });
    const before = reservations(server).length;
    // Where the server chooses the day, it may be any of the next ones.
    const answer = server.answerTo(`serviceReservation/${operation}`);
    server.on(`serviceReservation/${operation}`, (...request) => {
      const reply = answer(...request);
      const made = reservations(server).find((one) => [...Object.values(one)].includes('06:00'))!;
      if (kind === 'desk') made.t3 = recordDayOf(addDays(new Date(), 3));
      return reply;
    });
    if (kind === 'car') {
      await choose('Type', 'Transportation');
      await page.getByLabelText('From').fill('Office');
      await page.getByLabelText('To').fill('Bank');
    }
    await page.getByLabelText('Description').fill('Work');
    await pick('Start Time', '06:00');
    await pick('End Time', '07:00');
    loseReply(server, `serviceReservation/${operation}`);
    await button('Save').click();
    await expect.element(page.getByText(/^Saved\./)).toBeVisible();
    expect(reservations(server)).toHaveLength(before + 1);
  });

  it('has read the week when an automatic desk is saved', async () => {
    const { server } = await openScreen('ReservationNewPage', {});
    await page.getByLabelText('Description').fill('Work');
    await pick('Start Time', '06:00');
    await pick('End Time', '07:00');
    await expect.poll(() => sentTo(server, 'getBookingByDate')).toHaveLength(7);
    await button('Save').click();
    await expect.element(page.getByText(/^Saved\./)).toBeVisible();
    expect(sentTo(server, 'getBookingByDate')).toHaveLength(7);
  });

  it('reserves a desk although the same hours of another day are taken, once, whatever gets lost', async () => {
    const prepare = (server: Sandbox) => {
      const t3 = recordDayOf(addDays(new Date(), 2));
      bookings(server).push({ ...bookings(server)[0], syskey: 650, t3, t1: '06:00', t2: '07:00', t5: 'Work', type: 1 });
    };
    const { server } = await openScreen('ReservationNewPage', {}, { prepare });
    const before = bookings(server).length;
    await page.getByLabelText('Description').fill('Work');
    await pick('Start Time', '06:00');
    await pick('End Time', '07:00');
    await saveOnBadNetwork(server, 'serviceReservation/saveAutoRoomBooking', 'Save');
    await expect.element(page.getByText(/^Saved\./)).toBeVisible();
    expect(bookings(server)).toHaveLength(before + 1);
  });

  it.each([bookingStatus.confirmed, bookingStatus.cancelled])(
    'leaves a booking alone whose status has become %i while its owner words it anew',
    async (n1) => {
      const { server } = await openScreen('ReservationListPage');
      await page.getByText('09:00 AM ~ 12:00 PM').click();
      await page.getByLabelText(/^Description/).fill('Reading');
      bookings(server)[0].n1 = n1;
      await button('Update').click();
      await expect.element(page.getByText('Not saved: the request has been decided meanwhile.')).toBeVisible();
      expect(sentTo(server, 'saveRoomBooking')).toEqual([]);
    },
  );

  it("changes a booking's room beside the times that its owner has changed meanwhile, whatever gets lost", async () => {
    const { server } = await openScreen('ReservationListPage', {}, { as: administrator });
    await page.getByText('09:00 AM ~ 12:00 PM').click();
    await choose('Room', 'Open Office');
    await expect.element(button(/^Seat.*A1/)).toBeInTheDocument();
    Object.assign(bookings(server)[0], { t1: '07:00', t2: '08:00', t5: 'Reading' });
    await saveOnBadNetwork(server, 'serviceReservation/saveRoomBooking', 'Update');
    await expect.element(page.getByText('07:00 AM ~ 08:00 AM')).toBeVisible();
    expect(bookings(server)[0]).toMatchObject({ n2: 11, t1: '07:00', t2: '08:00', t5: 'Reading' });
    expect(sentTo(server, 'saveRoomBooking')).toHaveLength(2);
  });

  it("keeps owner and status at an administrator's save", async () => {
    const [data] = carRequests(new Sandbox());
    const { server } = await openScreen('ReservationNewPage', { type: 1, passData: { data } }, { as: administrator });
    await button('Update').click();
    await expect
      .poll(() => server.requests.at(-1)?.body)
      .toMatchObject({ syskey: 601, t6: 'CR-601', n5: 2, parentId: administrator });
    expect(carRequests(server)[0]).toEqual(data);
  });
});
