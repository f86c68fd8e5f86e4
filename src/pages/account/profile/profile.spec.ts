import { TestBed } from '@angular/core/testing';
import { Camera } from '@/platform/media/camera';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Navigation } from '@/providers/screens/navigation';
import { Session } from '@/providers/session/session';
import type { EmployeeProfile } from '@/records/account/account';
import { employee, openScreen } from '@/testing/open-screen';
import { loseReply, outOfReach, sentTo } from '@/testing/servers';
import { personalData } from '@sandbox/company/profiles';
import { type Sandbox } from '@sandbox/sandbox';

const flags = 'serviceLogin/checkFlagEditProfile';
const record = 'serviceSummary/readByprofile';
const upload = 'file/fileuploadMobile';

/** Opens the profile over another screen, at a tenant. */
async function openProfile(domain = 'demo', prepare?: (server: Sandbox) => void) {
  const camera = { provide: Camera, useValue: { takePhoto: async () => new File(['jpeg'], 'me.jpg') } };
  const app = await openScreen('CheckinQrPage', {}, { prepare, providers: [camera] });
  const session = TestBed.inject(Session);
  await session.chooseTenant({ ...session.demoTenant, domain });
  await TestBed.inject(Navigation).push('ProfilePage');
  await expect.element(app.page.getByLabelText('Name')).toHaveValue('Ma Aye Chan');
  return { ...app, session, hasClosed: () => expect.element(app.page.getByText('Employee QR')).toBeVisible() };
}

describe('profile', () => {
  it.each([
    ['demo', { editProfile: false, editdob: false }, { Name: true, NRC: true, 'Date of birth': false, Address: true }],
    [
      'harbour',
      { editProfile: true, editdob: false },
      { Name: false, NRC: false, 'Date of birth': false, Address: true },
    ],
    [
      'harbour',
      { editProfile: false, editdob: true },
      { Name: false, NRC: false, 'Date of birth': true, Address: false },
    ],
    ['demo', undefined, { Name: false, NRC: false, 'Date of birth': false, Address: false }],
  ])('lets the user change what the tenant grants (%s, %o)', async (domain, granted, fields) => {
    const { page, server } = await openProfile(domain, (server) =>
      server.on(flags, granted ? () => granted : outOfReach),
    );
    await expect.poll(() => sentTo(server, flags)).toHaveLength(1);
    for (const [label, isEnabled] of Object.entries(fields)) {
      const field = expect.element(page.getByLabelText(new RegExp(`^${label}`)));
      await (isEnabled ? field.toBeEnabled() : field.toBeDisabled());
    }
    expect(page.getByRole('button', { name: 'EDIT' }).query() !== null).toBe(fields.Address);
  });

  it('shows the stored copy, on which nothing can be changed until the server has given the record', async () => {
    const { page, server } = await openScreen('HomePage');
    const answer = server.answerTo(record);
    server.on(record, outOfReach);
    await TestBed.inject(KeyValueStore).set('profiledata1', { t2: 'Ma Aye' } as EmployeeProfile);
    await TestBed.inject(Navigation).push('ProfilePage');
    await expect.element(page.getByText("Can't connect right now. [005-220]")).toBeVisible();
    const name = page.getByLabelText('Name');
    await expect.element(name).toHaveValue('Ma Aye');
    await expect.element(name).toBeDisabled();
    await expect.element(page.getByRole('button', { name: 'Update' })).toBeDisabled();

    server.on(record, (body, asked) => {
      const profile = answer(body, asked) as EmployeeProfile;
      return { ...profile, dataList: profile.dataList[0] };
    });
    document.querySelector('page-profile ion-refresher')!.dispatchEvent(new CustomEvent('ionRefresh'));
    await expect.element(name).toBeEnabled();
    await expect.element(page.getByText('V-002 U Zaw Min (Sales Manager)')).toBeVisible();
  });

  it('keeps what the user has changed when it is read again', async () => {
    const { page, server } = await openProfile();
    const answer = server.answerTo(record);
    server.on(record, (body, asked) => ({ ...(answer(body, asked) as EmployeeProfile), t4: '12/KAMAYA(N)000001' }));
    await page.getByLabelText('Name').fill('Ma Aye Aye Chan');
    document.querySelector('page-profile ion-refresher')!.dispatchEvent(new CustomEvent('ionRefresh'));
    await expect.element(page.getByLabelText('NRC')).toHaveValue('12/KAMAYA(N)000001');
    await expect.element(page.getByLabelText('Name')).toHaveValue('Ma Aye Aye Chan');
  });

  it('offers to try again when there is neither a record nor a stored copy', async () => {
    let isDown = true;
    const prepare = (server: Sandbox) => (server.distort = (reply) => (isDown ? outOfReach() : reply));
    const { page } = await openScreen('ProfilePage', {}, { prepare });
    const retry = page.getByRole('button', { name: 'Try again' });
    await expect.element(retry).toBeVisible();
    isDown = false;
    await retry.click();
    await expect.element(page.getByLabelText('Name')).toHaveValue('Ma Aye Chan');
  });

  it('saves a name everywhere, but not an empty one', async () => {
    const { page, server, session, hasClosed } = await openProfile();
    const name = page.getByLabelText('Name');
    await expect.element(name).toBeEnabled();
    await name.fill(' ');
    await page.getByText('Update').click();
    await expect.element(page.getByText('Please fill  name!')).toBeVisible();

    await name.fill('Ma Aye Aye Chan');
    await page.getByText('Update').click();
    await hasClosed();
    expect(sentTo(server, 'serviceLogin/updateProfile')).toMatchObject([
      { empname: 'Ma Aye Aye Chan', t3: '19900815' },
    ]);
    expect(session.user()?.userName).toBe('Ma Aye Aye Chan');
    await expect
      .poll(() => sentTo(server, 'chat/serviceChat/updateProfileforupdate'))
      .toMatchObject([{ t2: 'Ma Aye Aye Chan', t3: 'DEMO', t18: 'ayechan.svg' }]);
    await expect
      .poll(() => sentTo(server, 'serviceLogin/saveProfilePhoto'))
      .toMatchObject([{ empid: 'V-003', t8: 'ayechan.svg' }]);
  });

  it('keeps what the office has changed since, and its photo since the sign-in', async () => {
    const { page, server, session, hasClosed } = await openProfile();
    await page.getByLabelText('Name').fill('Ma Aye Aye Chan');
    const person = server.company.person(employee)!;
    person.t2 = 'office.svg';
    personalData(server).get(employee)!.t6 = '12 Hill Road';
    await page.getByText('Update').click();
    await hasClosed();
    expect(sentTo(server, 'serviceLogin/updateProfile')).toMatchObject([
      { empname: 'Ma Aye Aye Chan', t2: '12 Hill Road' },
    ]);
    await expect.poll(() => sentTo(server, 'serviceLogin/saveProfilePhoto')).toMatchObject([{ t8: 'office.svg' }]);
    expect([person.t2, session.user()?.t2]).toEqual(['office.svg', 'office.svg']);
  });

  it('takes back a change that was typed back after its answer got lost', async () => {
    const { page, server, hasClosed } = await openProfile();
    const address = page.getByLabelText(/^Address/);
    await expect.element(address).toBeEnabled();
    const before = personalData(server).get(employee)!.t6;
    const update = page.getByRole('button', { name: 'Update' });
    loseReply(server, 'serviceLogin/updateProfile');
    await address.fill('Typed by mistake');
    await update.click();
    await expect.element(page.getByText(/005-219/)).toBeVisible();
    await address.fill(before);
    await update.click();
    await hasClosed();
    expect(personalData(server).get(employee)!.t6).toBe(before);
  });

  it('takes a record without a key and a date of birth, and sends an empty one', async () => {
    const { page, server, hasClosed } = await openProfile('demo', (server) => {
      const answer = server.answerTo(record);
      server.on(record, (body, asked) => ({ ...(answer(body, asked) as EmployeeProfile), syskey: null, t5: null }));
    });
    await page.getByRole('button', { name: 'Update' }).click();
    await hasClosed();
    expect(sentTo(server, 'serviceLogin/updateProfile')).toMatchObject([{ t3: '' }]);
  });

  it('saves the name of a new photo only once the photo has arrived', async () => {
    const { page, server, session, hasClosed } = await openProfile('demo', (server) => server.on(upload, outOfReach));
    await session.update({ n7: 0 });
    const takePhoto = async () => {
      await page.getByRole('button', { name: 'EDIT' }).click();
      await page.getByText('Take new picture').click();
    };
    await takePhoto();
    await expect.element(page.getByText('Photo upload failed!')).toBeVisible();
    await expect.element(page.getByRole('button', { name: 'Update' })).toBeEnabled();
    expect(sentTo(server, 'serviceLogin/saveProfilePhoto')).toEqual([]);

    server.restore(upload);
    await takePhoto();
    await hasClosed();
    const photo = session.user()!.t2;
    expect(photo).toMatch(/^me_\d{6}_\d{8}\.jpg$/);
    expect(server.files.has(`employee/${photo}`)).toBe(true);
    expect(sentTo(server, 'serviceLogin/saveProfilePhoto')).toMatchObject([{ empid: 'V-003', t8: photo }]);
  });

  it('saves nothing that the server does not call saved', async () => {
    const { page, session } = await openProfile('demo', (server) =>
      server.on('serviceLogin/updateProfile', () => ({ error: 'Down' })),
    );
    await page.getByLabelText('Name').fill('Ma Aye Aye Chan');
    await page.getByText('Update').click();
    await expect.element(page.getByText('Update profile failed!')).toBeVisible();
    expect(session.user()?.userName).toBe('Ma Aye Chan');
  });

  it.each([
    [{}, undefined],
    [null, "Can't connect right now. [000-214]"],
    [{ state: 0 }, 'Update profile failed!'],
  ])('once a photo is answered with %o says %s', async (reply, refusal) => {
    const { page, session, hasClosed } = await openProfile('demo', (server) =>
      server.on('serviceLogin/saveProfilePhoto', () => reply),
    );
    await page.getByRole('button', { name: 'EDIT' }).click();
    await page.getByText('Take new picture').click();
    await (refusal ? expect.element(page.getByText(refusal)).toBeVisible() : hasClosed());
    expect(session.user()?.t2.startsWith('me_')).toBe(!refusal);
  });
});
