import { TestBed } from '@angular/core/testing';
import { FileTransfer } from '@/platform/files/file-transfer';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Session, SessionEnded } from '@/providers/session/session';
import { officer, openScreen, signIn } from '@/testing/open-screen';
import { outOfReach } from '@/testing/servers';
import type { Sandbox } from '@sandbox/sandbox';
import { type FileForm, StoredFiles } from './stored-files';

const downloads = ({ requests }: Sandbox) => requests.filter(({ operation }) => operation === 'file/downloadFile');

describe('StoredFiles', () => {
  it.each<[photostatus: 0 | 1, form: FileForm, stored: string, address: string | undefined]>([
    [0, 'employee', 'p1.jpg', 'https://f.test/people/p1.jpg'],
    [1, 'employee', 'p1.jpg', 'https://f.test/people/p1.jpg?token'],
    [1, 'leave', 'scan #2.pdf', 'https://f.test/leave/scan%20%232.pdf?token'],
    [0, 'leave', '../claim/a.jpg', 'https://f.test/leave/a.jpg'],
    [0, 'leave', 'https://f.test/leave/a.jpg', 'https://f.test/leave/a.jpg'],
    [1, 'leave', 'https://f.test/leave/100%.jpg', 'https://f.test/leave/100%.jpg'],
    [0, 'timein', 'a.jpg', 'https://f.test/TimeInOut/a.jpg'],
    [0, 'employee', ' ', undefined],
  ])('reaches files by plain addresses (%s, %s, %s)', async (photostatus, form, stored, address) => {
    const folders = { flag: { timeInlink: 'TimeInOut' } };
    const prepare = (sandbox: Sandbox) => sandbox.on('serviceLogin/loginservices', () => ({ state: true, ...folders }));
    const { server } = await openScreen('HomePage', {}, { prepare });
    await expect.poll(() => TestBed.inject(KeyValueStore).get('timeinlink')).toBe('TimeInOut');
    await TestBed.inject(Session).update({
      photostatus,
      link: 'https://f.test/people/',
      orderlink: 'https://f.test',
      azuretoken: '?token',
    });
    expect(await TestBed.inject(StoredFiles).address(form, stored)).toBe(address);
    expect(downloads(server)).toEqual([]);
  });

  it('asks for the signed addresses of several files in one request', async () => {
    const { server } = await openScreen('HomePage');
    await TestBed.inject(Session).update({ photostatus: 2 });
    const files = TestBed.inject(StoredFiles);

    const stored = ['a.jpg', 'b.jpg', '', 'a.jpg', 'https://old.test/claim/c%20d.jpg?sig=1'];
    const addresses = await Promise.all(stored.map((name) => files.address('claim', name)));

    const at = `${server.origin}/files/claim`;
    expect(addresses).toEqual([`${at}/a.jpg`, `${at}/b.jpg`, undefined, `${at}/a.jpg`, `${at}/c%20d.jpg`]);
    expect(downloads(server).map(({ body }) => body['data'])).toEqual([
      [{ url: 'a.jpg' }, { url: 'b.jpg' }, { url: 'c d.jpg' }],
    ]);
  });

  it('asks once for the signed address of a face, also over a restart, until that may have run out', async () => {
    const { server } = await openScreen('HomePage');
    await TestBed.inject(Session).update({ photostatus: 2 });
    const show = (mayBeOld = false) => TestBed.inject(StoredFiles).address('employee', 'a.jpg', { mayBeOld });
    const before = downloads(server).length;
    expect(await show()).toBe(await show());
    expect(downloads(server)).toHaveLength(before + 1);
    vi.setSystemTime(Date.now() + 3_600_000);
    await show(true);
    expect(downloads(server)).toHaveLength(before + 1);
    const address = await show();
    expect(downloads(server)).toHaveLength(before + 2);
    server.on('file/downloadFile', outOfReach);
    vi.setSystemTime(Date.now() + 3_600_000);
    await show();

    const session = TestBed.inject(Session);
    await session.chooseTenant(session.tenant());
    // No server answers from now on.
    TestBed.resetTestingModule();
    await TestBed.inject(Session).restore();
    expect(await show(true)).toBe(address);
  });

  it('keeps the long addresses of as many faces as an iPhone takes', async () => {
    const { server } = await openScreen('ThemePage');
    await TestBed.inject(Session).update({ photostatus: 2 });
    const signature = 'x'.repeat(1500);
    server.on('file/downloadFile', ({ data }) => ({
      data: (data as { url: string }[]).map(({ url }) => ({ url: `https://f.test/${url}?${signature}` })),
    }));
    const faces = Array.from({ length: 400 }, (_, number) => `${number}.jpg`);
    await Promise.all(faces.map((face) => TestBed.inject(StoredFiles).address('employee', face)));
    const kept = await TestBed.inject(KeyValueStore).get('signedFaces');
    expect(kept?.at(-1)?.[0]).toBe('employee/399.jpg');
    expect(JSON.stringify(kept).length).toBeLessThan(200_000);
  });

  it('asks for no face as the next user', async () => {
    const { server } = await openScreen('ThemePage');
    const session = TestBed.inject(Session);
    await session.update({ photostatus: 2 });
    const asked = TestBed.inject(StoredFiles).address('employee', 'a.jpg');
    const ended = expect(asked).rejects.toThrow(SessionEnded);
    await session.end();
    await signIn(server, officer);
    await ended;
    expect(downloads(server)).toEqual([]);
  });

  it('takes the last of several signed addresses of one file', async () => {
    const { server } = await openScreen('HomePage');
    await TestBed.inject(Session).update({ photostatus: 2 });
    server.on('file/downloadFile', () => ({ data: [{ url: 'https://f.test/old' }, { url: 'https://f.test/new' }] }));
    expect(await TestBed.inject(StoredFiles).address('timein', 'a.jpg')).toBe('https://f.test/new');
  });

  it('stores a file under a name that no other has', async () => {
    const { server } = await openScreen('HomePage');
    await TestBed.inject(Session).update({ userId: '../E.001' });
    const files = TestBed.inject(StoredFiles);
    const picked = new File(['?'], 'my.scan.jpg');

    const [first, second] = [files.named(picked, 'Vantor__'), files.named(picked, 'Vantor__')];
    expect(first.name).toMatch(/^Vantor__E001_\d{8}_\d{6}\.jpg$/);
    expect(second.name).not.toBe(first.name);
    expect(files.named(picked).name).toMatch(/^my\.scan_\d{6}_\d{8}\.jpg$/);

    await files.upload('leave', first);
    expect(await server.files.get(`leave/${first.name}`)?.text()).toBe('?');
  });

  it.each([
    ['{"filePath":"a.jpg"}', true],
    ['{"state":true}', true],
    ['{"state":false,"filePath":"a.jpg"}', true],
    ['{"state":false,"msgDesc":"Too large."}', false],
    ['{}', false],
    ['{"error":"No room"}', false],
    ['<html>Please sign in to the network</html>', false],
    ['""', false],
    ['null', false],
  ])('takes the answer `%s` to an upload for an arrival: %s', async (body, hasArrived) => {
    await openScreen(
      'ThemePage',
      {},
      { providers: [{ provide: FileTransfer, useValue: { upload: async () => body } }] },
    );
    expect(await TestBed.inject(StoredFiles).send('leave', new File(['?'], 'a.jpg'))).toBe(hasArrived);
  });
});
