import { administrator, openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';
import { loseReply, sentTo } from '@/testing/servers';
import { type Answer, Unreachable } from '@sandbox/sandbox';

const list = 'serviceLogin/LoginUserList1';
const entry = (t2: string) => ({ syskey: t2, t1: '', t2, t3: 'Somebody', t4: '' });
const startOf = (body: Record<string, unknown>) => (body['pager'] as { start: string }).start;

/** Opens the list on two full pages and one of three; one page fails the first time. */
async function openList(failing = '') {
  let hasFailed = false;
  const answer: Answer = (body) => {
    const start = startOf(body);
    if (start === failing && !hasFailed) {
      hasFailed = true;
      throw new Unreachable();
    }
    const rows = Array.from({ length: 23 }, (_, index) => entry(`E-${index + 1}`));
    return { state: true, dataList: rows.slice(+start, +start + 10), m_totalCount: rows.length };
  };
  const { page, server } = await openScreen(
    'LoginUserPage',
    {},
    { as: administrator, prepare: (server) => server.on(list, answer) },
  );
  const asked = () => sentTo(server, list);
  return { page, server, asked };
}

describe('signed-in users', () => {
  it('go on page by page, and a page that failed is asked for again', async () => {
    const { page, asked } = await openList('10');
    await expect.element(page.getByText("Can't connect right now. [005-171]")).toBeVisible();
    await expect.element(page.getByText('E-10 ~ Somebody')).toBeVisible();
    await scrollToEnd(() => expect(page.getByText('No more data is available!').query()).not.toBeNull());
    expect(asked().map(startOf)).toEqual(['0', '10', '10', '20', '30']);
  });

  it('keep the searched text over all pages, and come back when it is taken away', async () => {
    const { page, server, asked } = await openList();
    const search = page.getByRole('searchbox');
    await page.getByRole('button', { name: 'Search', exact: true }).click();
    await expect.element(page.getByText('Please fill search data!')).toBeVisible();

    server.on(list, ({ searchVal, pager }) => {
      const isFirst = (pager as { start: string }).start === '0';
      return { state: true, dataList: isFirst ? [entry(`found ${searchVal}`)] : [], m_totalCount: 1 };
    });
    await search.fill('ma');
    await page.getByRole('button', { name: 'Search', exact: true }).click();
    await expect.element(page.getByText('found ma ~ Somebody')).toBeVisible();
    await expect.element(page.getByText('No more data is available!')).toBeVisible();
    expect(asked().slice(-2)).toMatchObject([
      { searchVal: 'ma', pager: { start: '0' } },
      { searchVal: 'ma', pager: { start: '10' } },
    ]);
    await search.fill('');
    await expect.element(page.getByText('found undefined ~ Somebody')).toBeVisible();
  });

  it('can be reset, deleted and moved to another device', async () => {
    const { page, server } = await openScreen('LoginUserPage', {}, { as: administrator });
    const choose = async (action: string) => {
      await expect.element(page.getByText('V-003 ~ Ma Aye Chan')).toBeVisible();
      const row = document.querySelectorAll('ion-item-sliding')[1];
      await expect.poll(() => row.className).not.toContain('closing');
      await expect.poll(() => row.open('end').then(() => row.getOpenAmount())).toBeGreaterThan(0);
      await page.getByText(action).nth(1).click();
    };
    await choose('Reset');
    await expect.element(page.getByText('V-002 ~ U Zaw Min, Redmi Note 12')).toBeVisible();
    await page.getByText('Yes').click();
    await expect.element(page.getByText('The sign-in was reset.')).toBeVisible();

    await choose('Delete');
    loseReply(server, 'serviceLogin/deletePhone');
    await page.getByText('Yes').click();
    await expect.element(page.getByText('Total: 44')).toBeVisible();

    await choose('Change');
    await expect.element(page.getByText('New Device')).toBeVisible();
  });
});
