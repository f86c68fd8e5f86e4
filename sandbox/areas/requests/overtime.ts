/*
 * Overtime, claims, late arrivals and early outs are kept in one list, and overtimeKindOf tells
 * them apart by their typeSK. Searching, saving and deleting are therefore shared, while the
 * remaining endpoints give the forms their choices, fixed hours and durations. Setting up the
 * answers also adds a sample receipt to the world's files.
 */
import { differenceInMinutes, parse } from 'date-fns';
import { accept, maySee, paper, touches, withdraw } from '../../company/requests/keeping.ts';
import {
  claimTypes,
  currencies,
  overtimeKindOf,
  overtimeRequests,
  saveOvertime,
} from '../../company/requests/overtime.ts';
import type { Answers, Body, World } from '../../company/world.ts';

/** Who works fixed hours: overtime lies outside them, and an early out is for the rest of today. */
const withFixedHours = 1005;

/** Overtime, claims, late arrivals and early outs, and what their forms ask beforehand. */
export function overtime(world: World): Answers {
  const requests = () => overtimeRequests(world);
  world.files.set('claim/taxi-receipt.svg', paper('City Taxi', 'Receipt no. 20418', 'Paid in cash. Thank you!'));

  // Deleting goes by t6 instead of syskey, and needs the asker's own row with n5 at 1. The two
  // policy flags are true for one person only, the one whose key is withFixedHours.
  return {
    'serviceOvertime/SearchOvertime': ({ callform, fromdate, todate }, { person }) => {
      // The callform is treated as if it were a row's typeSK, so that both sides are compared by
      // kind and not by key.
      const kind = overtimeKindOf({ typeSK: Number(callform) });
      // The kind has to be tested before typeSK is blanked. The blanking is done on copies, so the
      // stored rows keep their keys.
      const data = requests()
        .filter((row) => overtimeKindOf(row) === kind && maySee(world, person, row.parentId))
        .filter(({ t1, t2 }) => touches([t1, t2], fromdate, todate))
        // A list is told the name of a claim's type, not its key.
        .map((row) => ({ ...row, typeSK: undefined }));
      return { state: data.length > 0, admin: !!person?.ro, data };
    },
    'serviceOvertime/saveOvertime': (body, { person }) =>
      accept(requests(), body['syskey'], person, (sender) => saveOvertime(world, body, sender)),
    'serviceOvertime/deleteOvertime': ({ t6 }, { person }) =>
      withdraw(requests(), (row) => row.t6 === t6 && row.parentId === person?.empSK && row.n5 === 1),

    'serviceOvertime/getClaimTypelist': () => ({ state: true, data: claimTypes }),
    'serviceOvertime/getcurrencylist': () => ({ state: true, datalist: currencies }),

    'serviceOvertime/getTimeInterval': () => ({ state: true, interval: '15', msgDesc: '' }),
    'serviceOvertime/getOTWPFlag': (_, { person }) => person?.empSK === withFixedHours,
    'serviceOvertime/getOTtime': () => ({ state: true, starttime: '09:00', endtime: '17:30', msgDesc: '' }),
    'serviceOvertime/getOTduration': duration,
    'serviceOvertime/getearlyoutpolicyFlag': (_, { person }) => person?.empSK === withFixedHours,
  };
}

function duration({ t1, t2, t3, t4 }: Body): object {
  // Each time is joined to its own day, so work past midnight comes out right: 22:00 to 01:00 on
  // the next day is 180 minutes, or "3.00".
  const moment = (day: unknown, time: unknown) => parse(`${day} ${time}`, 'yyyyMMdd HH:mm', new Date());
  const minutes = differenceInMinutes(moment(t2, t4), moment(t1, t3));
  // An end equal to the start is refused too. So is a day or time that can't be parsed, because
  // the difference is then NaN, which is not greater than 0.
  return minutes > 0
    ? { state: true, interval: (minutes / 60).toFixed(2), msgDesc: '' }
    : { state: false, interval: '', msgDesc: 'The end must lie after the start.' };
}
