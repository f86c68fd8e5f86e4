import type { EmployeeListItem } from '@/records/account/employee';
import { employee, officer, openScreen } from '@/testing/open-screen';
import { scrollToEnd } from '@/testing/scroll-to-end';

const search = 'serviceEmployee/getEmployeeListForHandOverLeave';
const colleagues = Array.from({ length: 80 }, (_, index): EmployeeListItem => ({
  empID: `E-${index + 1}`,
  fullname: `Colleague ${index + 1}.`,
  empsyskey: index + 1,
  position: 'Clerk',
  department: 'Sales',
}));

describe('handover person', () => {
  it('is found among many colleagues by scrolling, by name and by number', async () => {
    const { page, server } = await openScreen(
      'HandoverPersonListPage',
      { data: 'E-2-Colleague 2.', otherSyskey: employee },
      {
        as: officer,
        prepare: (server) =>
          server.on(search, ({ searchString }) => ({
            dataList: searchString === '2345' ? colleagues[44] : colleagues,
          })),
      },
    );
    await expect.element(page.getByRole('radio', { name: /Colleague 2\./ })).toBeChecked();
    await scrollToEnd(() => expect(document.body.textContent).toContain('Colleague 80.'));

    const text = page.getByRole('searchbox');
    await text.fill('COLLEAGUE 7');
    await expect.poll(() => page.getByRole('radio').elements().length).toBe(11);
    await text.fill('2345');
    await expect.poll(() => page.getByRole('radio').elements().length).toBe(1);
    expect(server.requests.at(-1)?.body).toMatchObject({ empsyskey: officer, n1: officer, searchString: '2345' });
    await text.fill('');
    await expect.element(page.getByText(/Colleague 1\./)).toBeInTheDocument();
    expect(server.requests.filter(({ operation }) => operation === search).map(({ body }) => body['n1'])).toEqual([
      employee,
      officer,
    ]);
  });
});
