import { choose } from '@/testing/choose';
import { administrator, employee, openScreen } from '@/testing/open-screen';
import { loseReply, sentTo } from '@/testing/servers';

const save = 'serviceEmployee/saveRO';
const members = 'serviceLogin/readUnderRo';

describe('assigning an employee to an officer', () => {
  it('saves the tapped entry and the only one of a typed name, and the list of officers follows', async () => {
    const { page, server } = await openScreen('RosetuplistPage', {}, { as: administrator });
    await page.getByRole('searchbox').fill('zaw');
    await page.getByRole('button', { name: /Add RO/ }).click();
    await page.getByRole('textbox', { name: 'RO' }).fill('su m');
    await page.getByRole('button', { name: /Ma Su Mon/ }).click();
    await page.getByRole('textbox', { name: 'Team Member' }).fill('Ma Aye Chan');
    await choose('Reporting Method', 'Indirect');
    server.on(members, () => ({ state: false, msgDesc: 'No record found', empdata: [] }));
    await page.getByRole('button', { name: 'Save' }).click();

    await expect.element(page.getByRole('button', { name: /Ma Su Mon/ })).toBeVisible();
    await page.getByRole('searchbox').fill('v-005');
    await expect.element(page.getByText('U Zaw Min')).not.toBeInTheDocument();
    server.restore(members);
    await page.getByRole('button', { name: /Ma Su Mon/ }).click();
    await expect.element(page.getByText('V-003')).toBeVisible();
    expect(server.requests.find(({ operation }) => operation === save)?.body['pROList']).toEqual([
      {
        ...{ userid: 'V-001', username: 'Daw Khin Thiri', parentid: 1005, t1: 'V-005', t2: 'Ma Su Mon' },
        ...{ t3: 'Accountant', empSK: employee, reportingMethod: 62, parentPS: 1, childPS: 1 },
      },
    ]);
  });

  it('saves nothing until it is clear who is meant, and keeps the form when the server refuses', async () => {
    const { page, server } = await openScreen(
      'AddNewRoPage',
      {},
      {
        as: administrator,
        prepare: (server) => {
          server.company.person(1004)!.userName = 'Ma Aye Chan';
          server.on(save, () => ({ state: false, msgDesc: 'Not now' }));
        },
      },
    );
    const saveAndRead = async (text: string) => {
      await page.getByRole('button', { name: 'Save' }).click();
      await expect.element(page.getByText(text)).toBeVisible();
    };
    const [officer, member] = ['RO', 'Team Member'].map((name) => page.getByRole('textbox', { name }));
    await saveAndRead('Please choose Reporting Method!');
    await choose('Reporting Method', 'Indirect');
    await officer.fill('tun');
    await page.getByRole('button', { name: /U Tun Tun Oo/ }).click();
    await officer.fill('u zaw min');
    await member.fill('Ma Aye Chan');
    await saveAndRead('Please enter valid RO name!');
    await officer.fill('U Zaw Min');
    await saveAndRead('Please enter valid team member name!');

    await member.click();
    await page.getByRole('button', { name: /V-004/ }).click();
    await saveAndRead('Not now');
    expect(server.requests.filter(({ operation }) => operation === save)).toMatchObject([
      { body: { pROList: [{ parentid: 1002, empSK: 1004 }] } },
    ]);
    await expect.element(member).toHaveValue('Ma Aye Chan');
  });

  it.each([
    ['U Zaw Min', 'Not saved.', 'stood there before, perhaps by another method'],
    ['Ma Su Mon', 'Saved.', 'is new there'],
  ])('of %s says "%s" after a lost answer, since the member %s', async (officer, words) => {
    const { page, server } = await openScreen('RosetuplistPage', {}, { as: administrator });
    await page.getByRole('button', { name: /Add RO/ }).click();
    await page.getByRole('textbox', { name: 'RO' }).fill(officer);
    await page.getByRole('textbox', { name: 'Team Member' }).fill('Ma Aye Chan');
    await choose('Reporting Method', 'Indirect');
    loseReply(server, save);
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.element(page.getByText(words, { exact: true })).toBeVisible();
    expect(sentTo(server, save)).toHaveLength(1);
  });
});
