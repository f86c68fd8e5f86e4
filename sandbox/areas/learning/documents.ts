/*
 * Provides the documents that employees can read: regulations, personal papers, warning letters
 * and published files. The file contents are registered in the world's file store when the answers
 * are built, under `order/` or `public/`. The lists give just names and dates, so a name in a list
 * has to match a registered path.
 */
import { subDays } from 'date-fns';
import type { OrderDocument, PublicDocument } from '../../../src/records/learning/document.ts';
import { dayText } from '../../company/days.ts';
import { employee, forgetful } from '../../company/people.ts';
import type { Answers, World } from '../../company/world.ts';
import { pdf } from './samples.ts';

const csv = (text: string) => new Blob([text], { type: 'text/csv' });

/**
 * Each entry is a function, so a file is made when it is asked for and not while the module loads.
 */
const files: Record<string, () => Blob> = {
  'order/Employee Handbook.pdf': () => pdf('Employee Handbook', 200),
  'order/leave-rules.pdf': () => pdf('Leave Rules', 3),
  'order/Allowances.CSV': () => csv('Allowance,Kyat\nMeal,1200\nTaxi,8000\n'),
  'order/damaged.pdf': () => new Blob(['This file was cut short.'], { type: 'application/pdf' }),
  'order/contract.pdf': () => pdf('Employment Contract', 4),
  'order/First warning.pdf': () => pdf('First Warning', 1),
  'order/Second warning.pdf': () => pdf('Second Warning', 1),
  'public/fire-drill.pdf': () => pdf('Fire Drill', 2),
  'public/wardens.csv': () => csv('Floor,Warden\n1,Ko Thura\n2,Ma Ei Mon\n'),
  'public/newsletter.pdf': () => pdf('Newsletter', 6),
};

type Order = [orderTitle: string, t8: string, daysAgo: number];

/**
 * The second item is the file's name under `order/`, with its case and blanks: `Allowances.CSV`
 * would not be found as `allowances.csv`.
 */
const regulations: Order[] = [
  ['Employee Handbook', 'Employee Handbook.pdf', 20],
  ['ခွင့်စည်းမျဉ်းများ', 'leave-rules.pdf', 75],
  ['Allowances', 'Allowances.CSV', 130],
  ['A damaged scan', 'damaged.pdf', 400],
];

/**
 * `t19` holds the names of files under `public/`, with `||` after each one, the last included.
 */
const published: PublicDocument[] = [
  { t1: 'Fire drill', t14: 'Safety', t19: 'fire-drill.pdf||wardens.csv||' },
  { t1: 'Newsletter', t14: 'Human Resources', t19: 'newsletter.pdf||' },
];

export function documentAnswers(world: World): Answers {
  for (const [path, file] of Object.entries(files)) world.files.set(path, file);
  world.files.openToAll('order/');
  // Ages in days become dates at each request, so a document of age 20 is dated twenty days before
  // the world's today.
  const orders = (rows: Order[]) => ({
    state: true,
    totalCount: rows.length,
    dataList: rows.map(([orderTitle, t8, ago]): OrderDocument => ({
      orderTitle,
      t8,
      orderDate: dayText(subDays(world.now(), ago)),
    })),
  });

  return {
    'serviceOrder/getOrderList': () => orders(regulations),
    'serviceOrder/getSelfOrderList': ({ empSK }) =>
      orders(empSK === employee || empSK === forgetful ? [['Employment contract', 'contract.pdf', 600]] : []),
    'serviceOrder/getwarningletterList': ({ empSK }) => {
      // Just one employee has warnings; for the others the list is empty and the state still true.
      const names = empSK === forgetful ? ['First warning.pdf', 'Second warning.pdf'] : [];
      return { state: true, totalCount: names.length, datalist: names.map((filename) => ({ filename })) };
    },
    'serviceOrder/getDocumentList': () => ({ state: true, datalist: published }),
    'serviceOrder/downloadFile': (_, { query }) => {
      const path = `public/${query.get('fileName')}`;
      // Only paths under `public/` are looked up, so `leave-rules.pdf` gives an empty list here,
      // as does an unknown name.
      return { data: world.files.has(path) ? [{ url: world.files.address(path) }] : [] };
    },
  };
}
