import type { Provider } from '@angular/core';
import { Camera } from '@/platform/media/camera';
import { FileTransfer } from '@/platform/files/file-transfer';
import { type LeaveRecord, leaveRow } from '@/records/requests/leave';
import { choose } from '@/testing/choose';
import { employee, officer, openScreen } from '@/testing/open-screen';
import { pick } from '@/testing/requests';
import { failOnce, failsWith, outOfReach } from '@/testing/servers';
import { leaveRequests } from '@sandbox/company/requests/leave';
import { type Sandbox } from '@sandbox/sandbox';

const saved = ({ requests }: Sandbox) =>
  requests
    .filter(({ operation }) => operation === 'serviceLeave/saveLeavetaken')
    .map(({ body }) => body as unknown as LeaveRecord);
const twoDays = (server: Sandbox) => server.on('serviceLeave/getDuration', () => 2);

/** Opens the form over the list, so that it can close. */
async function openForm({
  as = employee,
  row,
  providers = [],
  prepare,
}: { as?: number; row?: RegExp; providers?: Provider[]; prepare?: (server: Sandbox) => void } = {}) {
  const camera = { takePhoto: async () => new File(['?'], 'IMG 1.jpg') } as Partial<Camera>;
  const app = await openScreen(
    'RequestleavePage',
    {},
    {
      as,
      prepare: (server) => {
        twoDays(server);
        prepare?.(server);
      },
      providers: [{ provide: Camera, useValue: camera }, providers],
    },
  );
  if (as === officer) {
    await app.page.getByRole('button', { name: 'Filters' }).click();
    await choose('Requests of', 'Team Members');
  }
  if (row) await app.page.getByText(row).click();
  else {
    await app.page.getByRole('button', { name: 'More' }).click();
    await app.page.getByRole('button', { name: 'New request' }).click();
  }
  return app;
}

describe('leave form', () => {
  it('tells each refusal at its field, then sends the request once', async () => {
    const { page, server } = await openForm();
    const save = page.getByRole('button', { name: 'Save' });
    await save.click();
    await expect.element(page.getByText('Please choose leave type')).toBeVisible();
    await expect.element(page.getByText('Please enter reason.')).toBeVisible();

    await choose('Leave Type', 'Medical Leave');
    await page.getByLabelText('Reason').fill('Fever');
    await save.click();
    await expect.element(page.getByText('Please upload files!')).toBeVisible();
    expect(saved(server)).toEqual([]);

    await choose('Leave Type', 'Casual Leave');
    await page.getByRole('radio', { name: 'Phone' }).click();
    await save.dblClick();
    await expect.element(page.getByText(/2 days of casual leave submitted/).first()).toBeVisible();
    expect(saved(server)).toMatchObject([
      {
        syskey: 0,
        parentid: 1003,
        n1: 12,
        n2: 2,
        n4: 2,
        n5: 1,
        n8: 1,
        n17: 1,
        t5: 'Fever',
        t7: '',
        t8: 'TBA',
        t12: '-',
      },
    ]);
  });

  it('saves nothing without a duration, and keeps what was typed when a save fails', async () => {
    const { page, server } = await openForm();
    const save = page.getByRole('button', { name: 'Save' });
    await choose('Start Time', 'PM');
    await expect.element(page.getByText('Please choose leave type')).toBeVisible();
    server.on('serviceLeave/getDuration', () => 0);
    await choose('Leave Type', 'Annual Leave');
    await page.getByLabelText('Reason').fill('Wedding');
    await save.click();
    await expect.element(page.getByText("You can't apply with duration 0!")).toBeVisible();

    server.on('serviceLeave/getDuration', outOfReach);
    await choose('End Time', 'AM');
    await save.click();
    await expect.element(page.getByText("Can't connect right now. [005-304]").first()).toBeVisible();
    expect(saved(server)).toEqual([]);

    server.on('serviceLeave/getDuration', () => 1.5);
    server.on('serviceLeave/saveLeavetaken', outOfReach);
    await save.click();
    await expect.element(page.getByText("Can't connect right now. [005-301]")).toBeVisible();
    await expect.element(page.getByLabelText(/^Reason/)).toHaveValue('Wedding');
    await expect.element(page.getByLabelText('Duration')).toHaveValue('1.5');
    expect(saved(server)).toMatchObject([{ n2: 1.5, n4: 1 }]);
  });

  it('sends an attachment again that has not arrived, and stored ones by their names only', async () => {
    const { page, server } = await openForm({ row: /2 days of casual leave submitted/ });
    const update = page.getByRole('button', { name: 'Update' });
    await page.getByRole('button', { name: 'Choose Files' }).click();
    await page.getByText('Take Photo').click();
    server.on('file/fileuploadMobile', () => ({ state: false }));
    await update.click();
    await expect.element(page.getByText('Photo upload failed!')).toBeVisible();
    expect(saved(server)).toEqual([]);

    server.restore('file/fileuploadMobile');
    await update.click();
    await expect.poll(() => saved(server).length).toBe(1);
    const [{ t7, n17, t12, syskey }] = saved(server);
    expect(t7).toMatch(/^Vantor_V-003_\d{8}_\d{6}\.jpg\|\|$/);
    expect(server.files.has(`leave/${t7.replace('||', '')}`)).toBe(true);
    expect({ n17, t12, syskey }).toEqual({ n17: 2, t12: '-', syskey: 507 });

    const uploads = server.requests.filter(({ operation }) => operation === 'file/fileuploadMobile').length;
    await page.getByText(/2 days of casual leave submitted/).click();
    await expect.element(page.getByRole('img', { name: 'Attachment' })).toBeVisible();
    await update.click();
    await expect.poll(() => saved(server).length).toBe(2);
    expect(saved(server)[1].t7).toBe(t7);
    expect(server.requests.filter(({ operation }) => operation === 'file/fileuploadMobile')).toHaveLength(uploads);
  });

  it('says so when a chosen file cannot be read', async () => {
    const findPhotos = () => Promise.reject(new Error('Unreadable'));
    const { page } = await openForm({ providers: [{ provide: Camera, useValue: { findPhotos } }] });
    await page.getByRole('button', { name: 'Choose Files' }).click();
    await page.getByText('Choose File', { exact: true }).click();
    await expect.element(page.getByText('Moving file Failed')).toBeVisible();
  });

  it('hands over to the colleague of the user’s choice', async () => {
    const { page } = await openForm();
    await page.getByLabelText(/^Handover Person/).click();
    await page.getByText('V-004 - Ko Htet Naing').click();
    await expect.element(page.getByLabelText(/^Handover Person/)).toHaveValue('V-004-Ko Htet Naing');
    await page.getByRole('button', { name: 'back' }).click();
    await expect.element(page.getByText('Leave without saving?')).toBeVisible();
    await page.getByRole('button', { name: 'No' }).click();
  });

  it('only shows the submitted request of somebody else', async () => {
    const { page } = await openForm({ as: officer, row: /LV-507/ });
    await expect.element(page.getByRole('radio', { name: 'Phone' })).toHaveAttribute('aria-disabled', 'true');
    await expect.element(page.getByLabelText(/^Reason/)).toBeDisabled();
    expect(page.getByRole('button', { name: /^(Save|Update|Delete|Choose Files)$/ }).elements()).toEqual([]);
  });

  it('lets the reporting officer decide again, and sends the request as it is stored, under whatever names', async () => {
    const told = { n1: undefined, n8: undefined, fromtime: 'PM', n17: 2 };
    const app = await openForm({
      as: officer,
      row: /4 days of annual leave approved/,
      prepare: (server) =>
        Object.assign(
          leaveRequests(server).find(({ syskey }) => syskey === 505)!,
          told,
        ),
    });
    expect(app.page.getByRole('radio', { name: 'Phone' }).elements()).toEqual([]);
    await choose('Status', 'Rejected');
    await app.page.getByRole('button', { name: 'back' }).click();
    await expect.element(app.page.getByText('Leave without saving?')).toBeVisible();
    await app.page.getByRole('button', { name: 'No' }).click();
    await app.page.getByRole('button', { name: 'Save' }).click();
    await expect.element(app.page.getByText(/4 days of annual leave rejected/)).toBeVisible();
    expect(saved(app.server)).toMatchObject([
      { syskey: 505, parentid: 1003, n1: 11, n2: 4, n5: 3, n8: 2, n17: 0, t5: "My sister's wedding" },
    ]);
  });

  it('finds no fault with a decided leave of no days, and tells its reason also when nobody signed it', async () => {
    const data = leaveRow({ syskey: 1, t1: '20270104', t2: '20270104', n5: 3, t11: 'Stocktaking' });
    const { page } = await openScreen('RequestleavenewPage', { data });
    await expect.element(page.getByLabelText(/^Reason by RO/)).toHaveValue('Stocktaking');
    expect(page.getByText(/You can't apply|Invalid/).elements()).toEqual([]);
  });

  it('saves no medical leave without its certificate, also when the types could not be read at first', async () => {
    const types = 'serviceLeave/getLeaveTypeList';
    const { page, server } = await openForm({
      as: 1006,
      row: /medical leave submitted/,
      prepare: (server) => server.on(types, () => ({ state: true, m_arlData: '' })),
    });
    await page.getByRole('button', { name: 'Remove' }).click();
    const update = page.getByRole('button', { name: 'Update' });
    await update.click();
    await expect.element(page.getByText('No result found for leave type').last()).toBeVisible();
    await expect.element(update).toBeEnabled();
    server.restore(types);
    await update.click();
    await expect.element(page.getByText('Please upload files!')).toBeVisible();
    expect(saved(server)).toEqual([]);
  });

  it('saves no leave without its type and its last day', async () => {
    const data = leaveRow({ syskey: 1, parentid: employee, t1: '20270104', t5: 'Wedding', n2: 1, n5: 1 });
    const { page, server } = await openScreen('RequestleavenewPage', { data });
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.element(page.getByText('Please choose leave type')).toBeVisible();
    await expect.element(page.getByText('Please choose end date')).toBeVisible();
    expect(saved(server)).toEqual([]);
  });

  it('ends on the last day that was chosen, wherever its start has been meanwhile', async () => {
    const data = leaveRow({ syskey: 1, parentid: employee, t1: '20270112', t2: '20270113', n2: 2, n5: 1 });
    const { page } = await openScreen('RequestleavenewPage', { data });
    const end = page.getByLabelText('End Date');
    await pick('Start Date', '2027-01-18');
    await expect.element(end).toHaveValue('18 Jan 2027');
    await pick('Start Date', '2027-01-12');
    await expect.element(end).toHaveValue('13 Jan 2027');
  });

  it('takes no change while it is sent, and is not saved when the user has left during the upload', async () => {
    let arrive!: (reply: string) => void;
    const arrived = new Promise<string>((resolve) => (arrive = resolve));
    const { page, server } = await openForm({
      row: /2 days of casual leave submitted/,
      providers: [{ provide: FileTransfer, useValue: { upload: () => arrived } }],
    });
    await page.getByRole('button', { name: 'Choose Files' }).click();
    await page.getByText('Take Photo').click();
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.poll(() => document.querySelector('app-text-box')!.closest('[inert]')).not.toBeNull();
    await page.getByRole('button', { name: 'back' }).click();
    await expect.element(page.getByText('Still sending. Leave all the same?')).toBeVisible();
    await page.getByRole('button', { name: 'Yes' }).click();
    await page.getByText(/4 days of annual leave approved/).click();
    await expect.element(page.getByLabelText(/^Reason/)).toHaveValue("My sister's wedding");

    arrive('{"state":true}');
    await expect.element(page.getByText('Not sent: the screen was closed.')).toBeVisible();
    expect(saved(server)).toEqual([]);
    await expect.element(page.getByLabelText(/^Reason/)).toHaveValue("My sister's wedding");
  });

  it('tells a refused delete after it has closed, and the list loads again', async () => {
    const { page, server } = await openForm({ row: /2 days of casual leave submitted/ });
    server.on('serviceLeave/deleteLeavetaken', () => ({ state: false }));
    const searches = () => server.requests.filter(({ operation }) => operation === 'serviceLeave/searchLeavetaken');
    const before = searches().length;
    await page.getByRole('button', { name: 'Delete' }).dblClick();
    await page.getByRole('button', { name: 'Yes' }).click();
    await expect.element(page.getByText("Cann't Delete!")).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Filters' })).toBeVisible();
    expect(searches().length).toBe(before + 1);
  });

  it('offers a single type that comes bare, with its code as a text', async () => {
    const m_arlData = { syskey: '13', caption: 'Medical Leave', n31: '1' };
    const { page } = await openForm({
      prepare: (server) => server.on('serviceLeave/getLeaveTypeList', () => ({ state: 1, m_arlData })),
    });
    await choose('Leave Type', 'Medical Leave');
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.element(page.getByText('Please upload files!')).toBeVisible();
  });

  it.each([
    [{ state: false }, 'That did not work. Please try again.'],
    [{ error: 'Down' }, 'Not saved.'],
    [null, "Can't connect right now. [000-301]"],
  ])('stays and says so when a save is answered %j', async (reply, words) => {
    const { page, server } = await openForm({ row: /2 days of casual leave submitted/ });
    server.on('serviceLeave/saveLeavetaken', () => reply as object);
    await page.getByLabelText(/^Reason/).fill('Passport');
    await page.getByRole('button', { name: 'Update' }).click();
    await expect.element(page.getByText(words)).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Update' })).toBeEnabled();
  });

  it('saves no duration below 0', async () => {
    const { page, server } = await openForm();
    server.on('serviceLeave/getDuration', () => -0.5);
    await choose('Leave Type', 'Annual Leave');
    await page.getByLabelText('Reason').fill('Wedding');
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.element(page.getByText("You can't apply with duration 0!")).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Save' })).toBeEnabled();
    expect(saved(server)).toEqual([]);
  });

  it.each(['slow', 'lost'])(
    'shows the kinds of casual leave before it sends one, also when their answer was %s',
    async (how) => {
      const { page, server } = await openForm();
      const flag = 'serviceLeave/getcasualFlag';
      const release = how === 'slow' ? server.hold(flag) : failOnce(server, flag);
      await choose('Leave Type', 'Casual Leave');
      await page.getByLabelText('Reason').fill('Passport');
      const save = page.getByRole('button', { name: 'Save' });
      await save.click();
      release?.();
      await expect.element(page.getByText(/^More has been loaded/)).toBeVisible();
      await expect.element(page.getByRole('radio', { name: 'Advanced' })).toBeChecked();
      expect(saved(server)).toEqual([]);
      await save.click();
      await expect.poll(() => saved(server)).toMatchObject([{ n17: 2 }]);
    },
  );

  it.each([
    ['lacks the question for them', failsWith(404)],
    ['answers that otherwise', () => ({ state: false })],
  ])('sends a casual leave without its kind where the server %s', async (_, answer) => {
    const { page, server } = await openForm({ prepare: (server) => server.on('serviceLeave/getcasualFlag', answer) });
    await choose('Leave Type', 'Casual Leave');
    await page.getByLabelText('Reason').fill('Passport');
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.poll(() => saved(server)).toMatchObject([{ n17: 0 }]);
  });
});
