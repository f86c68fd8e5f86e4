import type { Page } from '@/providers/lists/paged-list';

/** Reads the pages of a list, counted from 0, until a row comes that is meant. There is none when nothing new comes. */
export async function findRow<R>(
  read: (page: number) => Promise<Page<R>>,
  isMeant: (row: R) => boolean,
): Promise<R | undefined> {
  const seen = new Set<string>();
  for (let page = 0; ; page++) {
    const before = seen.size;
    const { rows, more } = await read(page);
    for (const row of rows) seen.add(JSON.stringify(row));
    const found = rows.find(isMeant);
    if (found || !more || seen.size === before) return found;
  }
}
