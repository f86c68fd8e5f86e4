import type { Sandbox } from '@sandbox/sandbox';
import { administrator, openScreen } from '@/testing/open-screen';
import { loseReply, sentTo } from '@/testing/servers';

const saved = (server: Sandbox) => sentTo(server, 'serviceShift/saveShift');

describe('a shift', () => {
  it('is added once it is complete and the server takes it', async () => {
    const { page, server } = await openScreen('GlobalPolicyPage', {}, { as: administrator });
    const submitAndRead = async (text: string) => {
      await page.getByRole('button', { name: 'Submit' }).click();
      await expect.element(page.getByText(text)).toBeVisible();
    };
    await page.getByRole('button', { name: 'New shift' }).click();
    await page.getByLabelText('Code').fill('OF');
    await submitAndRead('Please, fill all fields!');
    await page.getByLabelText('Description').fill('Day');
    await submitAndRead('Another shift has this code.');
    await page.getByLabelText('Code').fill('D');
    await submitAndRead('Saved Successfully!');
    await expect.element(page.getByRole('button', { name: /Day 09:30 ~ 17:30 .* 8 hours 0 mins/ })).toBeVisible();
    expect(saved(server)[1]['syskey']).toBeUndefined();
  });

  it('is made once though the answer to its save was lost', async () => {
    const { page, server } = await openScreen('GlobalPolicyPage', {}, { as: administrator });
    await page.getByRole('button', { name: 'New shift' }).click();
    await page.getByLabelText('Code').fill('D');
    await page.getByLabelText('Description').fill('Day');
    loseReply(server, 'serviceShift/saveShift');
    await page.getByRole('button', { name: 'Submit' }).click();
    await expect.element(page.getByText('Saved Successfully!')).toBeVisible();
    await expect.element(page.getByRole('button', { name: /Day 09:30/ })).toBeVisible();
    expect(saved(server)).toHaveLength(1);
  });

  it('keeps its minutes through an update, and is deleted without a question', async () => {
    const { page, server } = await openScreen('GlobalPolicyPage', {}, { as: administrator });
    const row = page.getByRole('button', { name: /Store, late/ });
    await row.click();
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.element(page.getByText('Updated Successful!')).toBeVisible();
    expect(saved(server)).toMatchObject([{ syskey: 73, t3: '12:35', t4: '21:00', n1: 7, n5: 30, n2: '01', n15: '05' }]);

    await row.click();
    await page.getByRole('button', { name: 'Delete' }).click();
    await expect.element(page.getByText('Deleted Successful!')).toBeVisible();
    await expect.element(row).not.toBeInTheDocument();
  });

  it('keeps the times that a colleague has set while its form was open', async () => {
    const data = { syskey: 72, t1: 'WH', t2: 'Early', t3: '07:15', t4: '15:45', n1: 7, n5: 45, n2: 0, n15: 45 };
    const prepare = (server: Sandbox) =>
      server.on('serviceShift/getShiftList', () => ({ dataList: { ...data, t3: '06:15' } }));
    const { page, server } = await openScreen('GlobalPolicyNewPage', { data }, { as: administrator, prepare });
    await page.getByLabelText('Description').fill('Warehouse');
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.poll(() => saved(server)).toMatchObject([{ t1: 'WH', t2: 'Warehouse', t3: '06:15', n1: 8, n5: 50 }]);
  });

  it('is not saved with an invalid time', async () => {
    const data = { syskey: 71, t1: 'N', t2: 'Night', t3: '22:00', t4: '06:00', n1: 8, n5: 0, n2: 0, n15: 0 };
    const { page, server } = await openScreen('GlobalPolicyNewPage', { data }, { as: administrator });
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.element(page.getByText('Invalid Time')).toBeVisible();
    expect(saved(server)).toEqual([]);
  });
});
