import { Refusal } from '@/providers/servers/request-server';
import { type Page, PagedList } from './paged-list';

const rows = (...keys: number[]) => keys.map((syskey) => ({ syskey }));

describe('a paged list', () => {
  it.each([
    [false, [rows(1, 2), rows(2, 3), rows(3)]],
    [true, [rows(1, 2), rows(1, 2, 3), rows(1, 2, 3)]],
  ])('shows each row once, and ends when nothing new comes (a page replaces the rows: %s)', async (replaces, pages) => {
    const list = new PagedList(async (page) => ({ rows: pages[page], more: true, replaces }), { key: 'syskey' });
    await list.reload();
    await list.next();
    expect([list.rows(), list.more()]).toEqual([rows(1, 2, 3), true]);
    await list.next();
    expect([list.rows(), list.more()]).toEqual([rows(1, 2, 3), false]);
  });

  it('draws little of a reply that ignores what was asked for, and begins at the top with another question', async () => {
    const all = rows(...Array.from({ length: 2000 }, (_, place) => place + 1));
    const list = new PagedList(async () => ({ rows: all, more: true }), { key: 'syskey' });
    await list.reload();
    const first = list.drawn.rows().length;
    expect(first).toBeLessThan(10);
    await list.drawn.next();
    const further = list.drawn.rows().length;
    expect(further).toBeGreaterThan(first);

    await list.reload();
    expect(list.drawn.rows().length).toBe(further);
    await list.restart('Aye');
    expect(list.drawn.rows().length).toBe(first);
  });

  it('keeps its rows and its next page when the server gives none', async () => {
    let answer: () => Page<object> | undefined = () => ({ rows: rows(1), more: true });
    const asked: number[] = [];
    const list = new PagedList(async (page) => {
      asked.push(page);
      return answer();
    });
    await list.reload();

    answer = () => undefined;
    await list.reload();
    expect([list.rows(), list.more(), list.failed()]).toEqual([rows(1), true, true]);
    answer = () => {
      throw new Refusal('Not now.');
    };
    await list.next();
    expect([list.rows(), list.more(), list.failed(), list.refusal()]).toEqual([rows(1), true, true, 'Not now.']);

    answer = () => ({ rows: rows(2), more: false });
    await list.retry();
    expect([list.rows(), list.more(), list.failed(), list.refusal()]).toEqual([rows(2), false, false, '']);
    expect(asked).toEqual([0, 0, 1, 0]);
  });

  it('keeps the user far down as it catches up, also at the second try, and asks for no page beyond the last', async () => {
    let pages = [rows(1, 2), rows(3, 4), rows(5, 6)];
    const asked: number[] = [];
    const list = new PagedList(
      async (page) => {
        asked.push(page);
        return pages.length > 0 ? { rows: pages[page] ?? [], more: true } : undefined;
      },
      { key: 'syskey' },
    );
    await list.reload();
    await list.next();
    await list.next();

    pages = [];
    await list.catchUp();
    expect([list.rows().length, list.failed()]).toEqual([6, true]);
    asked.length = 0;
    // One has gone meanwhile, and the server tells no total.
    pages = [rows(1, 2), rows(4, 5), rows(6)];
    await list.retry();
    expect([list.rows(), list.more(), asked]).toEqual([rows(1, 2, 4, 5, 6), false, [0, 1, 2, 3]]);
  });

  it('gives the number of its request to each reading but the quiet one', async () => {
    const given: unknown[] = [];
    const read = async (page: number, callSite?: number | '') => {
      given.push(callSite);
      return page === 0 ? { rows: rows(1), more: true } : undefined;
    };
    let callSite = 7;
    const list = new PagedList(read, { key: 'syskey', callSite: () => callSite });
    await list.reload();
    callSite = 8;
    await list.next();
    await list.retry();
    await list.catchUp();
    await list.retry();
    expect(given).toEqual([7, 8, 8, undefined, 8]);
  });

  it('drops at a refusal the rows that answer another question, and no others', async () => {
    let answer: () => Page<object> | undefined = () => ({ rows: rows(1), more: true });
    const list = new PagedList(async () => answer());
    await list.restart('');
    answer = () => undefined;
    await list.restart('Aye');
    expect([list.rows(), list.more()]).toEqual([rows(1), false]);

    answer = () => {
      throw new Refusal('No data found');
    };
    await list.restart('');
    expect(list.rows()).toEqual(rows(1));
    const restarted = list.restart('Aye');
    list.show(rows(2));
    await restarted;
    expect(list.rows()).toEqual(rows(2));
    await list.restart('');
    expect([list.rows(), list.refusal()]).toEqual([[], 'No data found']);
  });
});
