import { TestBed } from '@angular/core/testing';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { FeedbackCopies } from '@/providers/storage/feedback-copies';
import { openScreen } from '@/testing/open-screen';
import { subMenu } from '@sandbox/company/access/menus';
import type { Sandbox } from '@sandbox/sandbox';

const office = subMenu(102);

describe('My Office', () => {
  it.each([[[]], [' ']])('shows its stored menu, then that of the older operation in place of %j', async (menuList) => {
    const stored = JSON.stringify({ menuList: office.slice(0, 2) });
    localStorage.setItem('CapacitorStorage.myofficemenu', stored);
    const { page, server } = await openScreen(
      'HomePaperlessPage',
      { myofficesys: 102 },
      {
        prepare: (sandbox) => {
          sandbox.on('servicemenu/getSubMenuList1', () => ({ menuList }));
          sandbox.on('serviceRegistrationAPI/getRequestNotiCountByEmpSK', () => ({ totalcount: 7 }));
        },
      },
    );
    await expect.element(page.getByRole('button', { name: 'Surveys' })).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Requests 7' })).toBeVisible();
    const asked = server.requests.filter(({ operation }) => operation === 'serviceLogin/getSubMenuList');
    expect(asked.map(({ body }) => body['syskey'])).toContain(102);
    await expect.poll(() => TestBed.inject(KeyValueStore).get('requestmenu')).toBeDefined();
  });

  it('counts nothing to approve where the server says so, with words or without', async () => {
    localStorage.setItem('CapacitorStorage.approvalNotiCount', '5');
    const prepare = (sandbox: Sandbox) =>
      sandbox.on('serviceRegistrationAPI/getApprovalNotiCountByEmpSK', () => ({ state: false, msgDesc: 'No data' }));
    await openScreen('HomePaperlessPage', {}, { prepare });
    await expect.poll(() => TestBed.inject(KeyValueStore).get('approvalNotiCount')).toBe(0);
  });

  it('keeps the questions on training classes for times without a network', async () => {
    const question = { questionHeader: { syskey: 7, n1: 31 }, quesDetail: [] };
    const { server } = await openScreen(
      'HomePaperlessPage',
      {},
      {
        prepare: (sandbox) => {
          sandbox.on('serviceFeedback/getfeedbackList', () => [{ syskey: 31 }]);
          sandbox.on('serviceFeedback/getfeedbackQList', (_, { query }) => (query.get('classSK') ? [question] : []));
        },
      },
    );
    const copies = () => TestBed.inject(KeyValueStore).get('requestfeedbackque');
    await expect.poll(copies).toMatchObject([{ key: 31, test: [question] }]);

    server.on('serviceFeedback/getfeedbackList', () => ({ state: false }));
    await TestBed.inject(FeedbackCopies).refresh(1, 2);
    expect(await copies()).toMatchObject([{ key: 31, test: [question] }]);
  });
});
