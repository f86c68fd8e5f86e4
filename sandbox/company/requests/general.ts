/*
 * Keeps the general requests and turns the codes that a form sends into the names that a row
 * shows. Examples and sent requests go through the same private `save`, which builds a whole row
 * and lets `keep` replace the one with its key or put it on top. The exported lists are where the
 * codes are looked up.
 */
import { subDays } from 'date-fns';
import {
  generalPriorities,
  type GeneralRequest,
  generalRequest,
  generalStatuses,
} from '../../../src/records/requests/general.ts';
import type { SetupEntry } from '../../../src/records/requests/request.ts';
import { dayText } from '../days.ts';
import type { Person } from '../people.ts';
import { type Body, nextKey, store, type World } from '../world.ts';
import { keep } from './keeping.ts';

type Stored = GeneralRequest & { parentid: number };

/**
 * Keys run on from `first`, so `entries(51, ...)` with three names gives 51, 52 and 53. Reordering
 * the names changes what a code means.
 */
const entries = (first: number, ...names: string[]): SetupEntry[] =>
  names.map((t2, place) => ({ syskey: first + place, t2 }));

export const serviceTypes = entries(51, 'IT Support', 'Office Supplies', 'Building');
export const requestTypes = entries(61, 'New Item', 'Repair', 'Replacement');
export const costCenters = entries(71, 'Sales', 'Finance', 'Human Resources');

/** What the sandbox starts with; `ago` counts days. */
const examples = [
  {
    by: 1003,
    ago: 18,
    n1: 52,
    n5: 61,
    n3: 3,
    n4: 5,
    t2: 'Two boxes of business cards',
    t4: 'They are at the reception.',
  },
  { by: 1004, ago: 5, n1: 53, n5: 62, n3: 2, n4: 2, t2: 'အစည်းအဝေးခန်း အဲကွန်း ပျက်နေသည်' },
  { by: 1003, ago: 1, n1: 51, n5: 63, n3: 1, n4: 1, t2: 'My laptop no longer charges', t3: 'quotation.svg' },
];

/** Everybody's general requests, latest first. */
export const generalRequests = store((world) => {
  const requests: Stored[] = [];
  // The examples stand oldest first, because each new row goes to the top.
  for (const { by, ago, ...fields } of examples)
    save(requests, { ...fields, n2: 71, t5: dayText(subDays(world.now(), ago)) }, world.company.person(by)!);
  return requests;
});

/** Saves a request as its applicant sends it. */
export function saveGeneral(world: World, sent: Body, sender: Person): void {
  save(generalRequests(world), sent, sender);
}

function save(requests: Stored[], sent: Body, { empSK, userId, userName }: Person): void {
  const { t2, t3, t4, t5 } = generalRequest(sent);
  // A missing or zero key makes a new request.
  const syskey = Number(sent['syskey']) || nextKey(requests, 601);
  // The comparison is strict: the number 52 gives 'Office Supplies', but the text '52' finds
  // nothing and gives '-'.
  const nameIn = (list: SetupEntry[], field: string) => list.find((entry) => entry.syskey === sent[field])?.t2 ?? '-';
  keep(requests, {
    syskey,
    t1: `GR-${syskey}`,
    t2,
    t3,
    t4,
    t5,
    parentid: empSK,
    empID: userId,
    empName: userName,
    service: nameIn(serviceTypes, 'n1'),
    costcenter: nameIn(costCenters, 'n2'),
    priority: generalPriorities[Number(sent['n3'])] ?? '-',
    status: generalStatuses[Number(sent['n4'])] ?? '-',
    request: nameIn(requestTypes, 'n5'),
  });
}
