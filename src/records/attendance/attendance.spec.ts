import { dayStatus, lastRecord } from './attendance';

const nothing = { t1: null, t2: null, t3: null, t5: null };

describe('how a day stands', () => {
  it.each<[reply: unknown, isTold: boolean]>([
    [{ t1: '20261228', t2: '09:00', t3: 'In', t5: '20261228' }, true],
    [{ t1: '20261228', t2: '09:00', t3: '', t5: '' }, true],
    [null, true],
    ['', true],
    [{}, true],
    [nothing, true],
    [{ ...nothing, state: false, msgDesc: '', t5: '00000000', inlat: 0.0, inlng: '0' }, true],
    [{ ...nothing, state: true, msgDesc: 'No record yet' }, true],
    [{ ...nothing, state: false, msgDesc: 'Please sign in' }, false],
    [{ ...nothing, t1: 0, state: false, msgDesc: 'Please sign in' }, false],
    [{ t1: '20261228', t2: '09:00', t3: '', t5: '', state: false, msgDesc: 'No data found' }, true],
    [{ error: 'Down' }, false],
    [{ error: true }, false],
    ['<html>', false],
    [[], false],
  ])('is told by %j: %s', (reply, isTold) => {
    expect([dayStatus.fits(reply), lastRecord.fits(reply)]).toEqual([isTold, isTold]);
  });

  it('is without a record where nothing stands', () => {
    expect(dayStatus(null)).toEqual({ today: '', clock: '', day: '', kind: 'Out' });
  });
});
