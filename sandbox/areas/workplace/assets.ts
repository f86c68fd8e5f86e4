/*
 * Makes up the things that people hold, and answers the search for them and the changes to their
 * receipt records. Each asset carries its own list of records, and saving and deleting change that
 * list in place. The holder decides what a search shows and who may save a record.
 */
import { subDays } from 'date-fns';
import { assetAssignment, type AssetSetup } from '../../../src/records/workplace/asset.ts';
import { dayText } from '../../company/days.ts';
import { administrator, employee } from '../../company/people.ts';
import { accept, keep, paper, withdraw } from '../../company/requests/keeping.ts';
import { type Answers, nextKey, store, type World } from '../../company/world.ts';

/**
 * The order matters: the first two are what everybody gets, and the place in this list also sets
 * an asset's key, code and date.
 */
const things = [
  ['Laptop', 'Padauk', '14 inch, with charger'],
  ['Mobile phone', 'Irrawaddy', 'With a company SIM card'],
  ...[
    'Headset',
    'Monitor',
    'Keyboard',
    'Mouse',
    'Sample case',
    'Receipt printer',
    'Power bank',
    'Desk lamp',
    'Helmet',
    'Locker key',
  ].map((name) => [name, 'Teak Supplies', 'Standard issue']),
];

/** Everybody has a laptop with one record, and a phone; Ma Aye Chan has more than a page of things. */
export const assets = store(({ company, now }) =>
  company.people.flatMap(({ empSK, userId }) =>
    things
      .slice(0, empSK === employee ? undefined : 2)
      .map(([t2, brand, assetDesc], place): AssetSetup & { holder: number } => {
        // Each further thing was handed out 30 days earlier: 90 days ago for place 0, 120 for
        // place 1, 420 for place 11.
        const t5 = dayText(subDays(now(), 90 + 30 * place));
        // One record per person is made, for the first thing only, so the person's key can serve
        // as the record's key.
        const received = {
          syskey: empSK,
          t2: 'Received in good condition.',
          t3: t5,
          t5: 'label.svg||',
          n4: '16.825312',
          n5: '96.128934',
        };
        // Multiplying by 100 leaves room for the place: person 1005 has 100500 and 100501. Keys
        // stay unique while nobody holds more than 100 things.
        return {
          holder: empSK,
          syskey: 100 * empSK + place,
          n2: place + 1,
          t2,
          t5,
          brand,
          assetDesc,
          assetCode: `${userId}-${place + 1}`,
          issuedByName: company.person(administrator)!.userName,
          assetAssignmentDataset: { datalist: place === 0 ? [received] : [] },
        };
      }),
  ),
);

export function assetAnswers(world: World): Answers {
  world.files.set('assetAssignment/label.svg', () =>
    paper('Golden Teak', 'Company property', 'Please return when you leave.'),
  );
  world.files.openToAll('assetAssignment/');
  // These are the assets' own lists and not copies, so a withdrawal from one of them lasts.
  const recordLists = () => assets(world).map(({ assetAssignmentDataset }) => assetAssignmentDataset.datalist);

  return {
    'serviceAssetAssignment/searchAssetSetupData': ({ n1, pager }) => {
      // Pages count from 1. With 12 things and a size of 10, page 2 is the slice from 10 to 20 and
      // holds the last two.
      const { current, size } = pager as { current: number; size: number };
      const held = assets(world).filter(({ holder }) => holder === n1);
      return { state: true, totalCount: held.length, dataList: held.slice((current - 1) * size, current * size) };
    },
    'serviceAssetAssignment/saveAssetAssignment': (body, { person }) => {
      // The n3 of the body names the asset, and its syskey the record. An asset of another holder
      // is treated like one that does not exist.
      const asset = assets(world).find(({ syskey, holder }) => syskey === body['n3'] && holder === person?.empSK);
      if (!asset) return { state: false, msgDesc: 'This asset is not yours.' };
      const { datalist } = asset.assetAssignmentDataset;
      const { syskey, t2, t3, t5, n4, n5 } = assetAssignment(body);
      // A key of 0 asks for a new record. The next key is drawn from the records of all assets
      // together, because a deletion gets only a record's key and has to find the one list it is
      // in.
      return accept(datalist, syskey, person, () =>
        keep(datalist, { syskey: syskey || nextKey(recordLists().flat()), t2, t3, t5, n4, n5 }),
      );
    },
    'serviceAssetAssignment/deleteAssetAssignment': (body) => {
      // An unknown key leads to an empty list, from which nothing can be withdrawn.
      const isMeant = ({ syskey }: { syskey: number }) => syskey === body['syskey'];
      return withdraw(recordLists().find((records) => records.some(isMeant)) ?? [], isMeant);
    },
  };
}
