import { PagedList } from '@/providers/lists/paged-list';

it.each([
  [false, [[1], [2]]],
  [true, [[1], [1, 2]]],
])('a paged list shows each row once (a page replaces the rows: %s)', async (replaces, pages) => {
  const list = new PagedList(async (page) => ({ rows: pages[page], more: page === 0, replaces }));
  await list.reload();
  await list.next();
  expect([list.rows(), list.more()]).toEqual([[1, 2], false]);
});
