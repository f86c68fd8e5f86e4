import { computed, inject, linkedSignal } from '@angular/core';
import { OrderFiles } from '@/pages/learning/documents/order-files';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { type ListQuestion, rowsIn, rowsOf, serverList } from '@/providers/lists/server-list';
import { resource } from '@/providers/resource';
import { namesakesAmong } from '@/providers/texts/namesakes';
import { shownDay } from '@/providers/texts/time-texts';
import {
  type OrderDocument,
  orderDocument,
  publicDocument,
  publicDocumentFile,
  warningLetter,
} from '@/records/learning/document';
import { list, record } from '@/records/reader';

/** A section of My Docs, as its opener names it. `key` chooses what it lists. */
export interface DocumentSection {
  key: number;
  name: string;
  /** True for a section that shows only once it has something to list. */
  ifAny?: boolean;
}

export interface DocumentRow {
  text: string;
  filename: string;
  /** True for one of several with the same text, as the files of one document are: its own name tells it apart. */
  isNamesake?: boolean;
  /** The length of its file in bytes, where that is known. */
  size?: number;
}

/** What sets the documents of one section apart. */
export interface DocumentKind {
  /** Where their local copies lie. */
  folder: string;
  /** True when the server is asked for their addresses, however other files are reached. */
  isPublic?: boolean;
  /** True when the tenant may replace a file under its name: a copy of another size is fetched anew. */
  mayChange?: boolean;
}

/** How many sizes are asked for at a time: hundreds would stand before a document that is tapped meanwhile. */
const sideBySide = 10;

const firstPage = { currentpage: '1', searchVal: '', pagesize: 10 };

const publicFiles = rowsOf(
  record({ datalist: list(publicDocument) }),
  ({ datalist }) =>
    datalist.flatMap(({ t1, t14, t19 }) =>
      t19
        .split('||')
        .filter(Boolean)
        .map((filename) => ({ filename, t1, t14 })),
    ),
  publicDocumentFile,
);

/** Reads the four lists of a user's documents, by the keys of their sections. */
export function documentLists(userId: string): Partial<Record<number, ReturnType<typeof documentList>>> {
  return {
    1: orderList('regulations', 'serviceOrder/getOrderList', 124, 'orderlist'),
    2: documentList(
      { folder: 'public', isPublic: true },
      {
        operation: 'serviceOrder/getDocumentList',
        fields: { pager: { current: 0, size: 0 }, empId: userId, mstatus: 0 },
        reply: publicFiles,
        callSite: 125,
        storeKey: 'publiclist',
      },
      ({ t1, t14, filename }) => ({ text: `${t1} ${t14}`, filename }),
    ),
    3: documentList(
      { folder: 'warnings' },
      {
        operation: 'serviceOrder/getwarningletterList',
        fields: firstPage,
        reply: rowsIn('datalist', warningLetter),
        callSite: 125,
      },
      ({ filename }) => ({ text: filename, filename }),
    ),
    4: orderList('personal', 'serviceOrder/getSelfOrderList', 449),
  };
}

function documentList<R>(kind: DocumentKind, question: ListQuestion<R>, row: (entry: R) => DocumentRow) {
  const list = serverList(() => question);
  return { ...list, kind, rows: computed(() => named(list.rows().map(row))) };
}

/** A list whose files may be replaced. Its rows show at once, and get their sizes when the file store has told them. */
function orderList(folder: string, operation: string, callSite: number, storeKey?: 'orderlist') {
  const files = inject(OrderFiles);
  const store = inject(KeyValueStore);
  const question = { operation, fields: firstPage, reply: rowsIn('dataList', orderDocument), callSite, storeKey };
  const list = serverList(() => question);
  const sized = resource({
    params: () => list.says() && list.rows(),
    loader: async ({ params, abortSignal }) => {
      const entries: OrderDocument[] = [];
      while (entries.length < params.length && !abortSignal.aborted) {
        const next = params.slice(entries.length, entries.length + sideBySide);
        const sizes = await Promise.all(next.map(({ t8 }) => files.size(t8)));
        entries.push(...next.map((entry, place) => ({ ...entry, orgsize: sizes[place] })));
      }
      if (storeKey && !abortSignal.aborted) void store.set(storeKey, entries);
      return entries;
    },
  });
  /** The sizes that were told last. They hold until the file store tells those of a list that was read anew. */
  const sizes = linkedSignal<OrderDocument[] | undefined, ReadonlyMap<string, number | undefined>>({
    source: sized.value,
    computation: (told, last) => {
      const known = last?.value ?? new Map();
      return told ? new Map(told.map(({ t8, orgsize }) => [t8, orgsize ?? known.get(t8)])) : known;
    },
  });
  const withSize = (entry: OrderDocument) => ({ ...entry, orgsize: sizes().get(entry.t8) ?? entry.orgsize });
  const kind: DocumentKind = { folder, mayChange: true };
  return { ...list, kind, rows: computed(() => named(list.rows().map(withSize).map(orderRow))) };
}

/** A document without a title goes by the name of its file. One that has neither is none. */
function named(rows: DocumentRow[]): DocumentRow[] {
  const documents = rows.map((row) => ({ ...row, text: row.text.trim() || row.filename })).filter(({ text }) => text);
  const namesakes = namesakesAmong(documents.map(({ text, filename }) => ({ id: filename, name: text })));
  const shared = new Set(namesakes.map(({ name }) => name));
  return documents.map((row) => ({ ...row, isNamesake: row.text !== row.filename && shared.has(row.text) }));
}

function orderRow({ orderTitle, orderDate, t8, orgsize }: OrderDocument): DocumentRow {
  return { text: `${orderTitle} ${shownDay(orderDate)}`, filename: t8, size: orgsize };
}
