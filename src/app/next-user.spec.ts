import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '@sandbox/sandbox';
import { page } from 'vitest/browser';
import { QrScanner } from '@/platform/media/scanner';
import { Position } from '@/platform/position/position';
import { DailyLogs } from '@/providers/daily-log/daily-logs';
import { Deletions } from '@/providers/forms/deletions';
import { OutboxFiles } from '@/providers/outbox/outbox-files';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { Navigation } from '@/providers/screens/navigation';
import { Session, SessionEnded } from '@/providers/session/session';
import { SignOut } from '@/providers/session/sign-out';
import { LocalDatabase } from '@/providers/storage/local-database';
import { administrator, officer, openScreen, signIn } from '@/testing/open-screen';
import { sentTo } from '@/testing/servers';

/** Hands the phone on while something that its user has begun has no answer yet, and lets that come then. */
async function handOn(server: Sandbox, release?: () => void): Promise<void> {
  await TestBed.inject(SignOut).leave();
  await signIn(server, officer);
  await TestBed.inject(Navigation).setRoot('HomePage');
  await expect.element(page.getByRole('button', { name: 'Time In' })).toBeEnabled();
  release?.();
  await new Promise((later) => setTimeout(later, 500));
}

const button = (name: string) => page.getByRole('button', { name });

describe('the next user', () => {
  it.each(['server', 'database'])('is not asked to confirm the time of the one before: a slow %s', async (slow) => {
    const fix = async () => ({ latitude: 16.8253, longitude: 96.1289, accuracy: 10 });
    const providers = [{ provide: Position, useValue: { fix, watch: () => () => undefined } }];
    const { server } = await openScreen('HomePage', {}, { providers });
    await TestBed.inject(CheckinLocations).getLocationList(2);
    // With its code at hand, the question would open at once.
    await TestBed.inject(Navigation).component('PopoverTimeinoutPage');
    let release = () => undefined as void;
    const count = vi.spyOn(TestBed.inject(LocalDatabase), 'count');
    if (slow === 'server') release = server.hold('serviceAttendance/checkFlagAutoTimeIn');
    else count.mockReturnValue(new Promise((counted) => (release = () => counted(12))));
    await button('Time In').click();
    await expect
      .poll(() => (slow === 'server' ? sentTo(server, 'checkFlagAutoTimeIn') : count.mock.calls))
      .toHaveLength(1);
    await handOn(server, release);
    expect(document.querySelector('ion-modal, ion-toast')).toBeNull();
  });

  it('is not told why the one before has no menu', async () => {
    let release!: () => void;
    const operation = 'serviceLogin/getSubMenuList';
    const prepare = (server: Sandbox) => {
      server.on('servicemenu/getSubMenuList1', () => ({ state: false, msgDesc: 'No data found' }));
      release = server.hold(operation);
    };
    const { server } = await openScreen('AdminPage', {}, { as: administrator, prepare });
    await expect.poll(() => sentTo(server, operation)).toHaveLength(1);
    await handOn(server, release);
    expect(document.querySelector('ion-toast')).toBeNull();
  });

  it('deletes nothing that the one before has deleted', async () => {
    const { server } = await openScreen('ThemePage');
    const operation = 'serviceAttendance/deleteDailyLog';
    const release = server.hold(operation);
    const isGone = vi.fn(async () => true);
    const deleted = TestBed.inject(Deletions).delete(operation, { syskey: 7 }, { isGone, callSite: 296 });
    deleted.catch(() => undefined);
    await expect.poll(() => sentTo(server, operation)).toHaveLength(1);
    await handOn(server, release);
    expect(isGone).not.toHaveBeenCalled();
    expect(sentTo(server, operation)).toHaveLength(1);
    expect(document.querySelector('ion-toast')).toBeNull();
  });

  it('changes no setting that the one before has changed', async () => {
    const { server } = await openScreen('ConfigurationsetupPage', {}, { as: administrator });
    await expect.element(page.getByRole('radio', { name: 'Password' })).toBeChecked();
    const release = server.hold('serviceLogin/updateConfig');
    for (const name of ['Email', 'Phone number']) await page.getByRole('radio', { name }).click();
    await handOn(server, release);
    expect(sentTo(server, 'updateConfig')).toHaveLength(1);
  });

  it('scans a code though the scanner of the one before still hangs', async () => {
    const scan = vi.fn(() => new Promise(() => undefined));
    const { server } = await openScreen('HomePage', {}, { providers: [{ provide: QrScanner, useValue: { scan } }] });
    await button('QR').click();
    await expect.poll(() => scan.mock.calls).toHaveLength(1);
    await handOn(server);
    await button('QR').click();
    await expect.poll(() => scan.mock.calls).toHaveLength(2);
  });

  it('sees nothing of the check-in that the one before has begun, which waits for them with its photo', async () => {
    const { server } = await openScreen('HomePage');
    const logs = TestBed.inject(DailyLogs);
    const photo = new File(['jpeg'], 'photo.jpg');
    let finish = (_taken: File) => undefined as void;
    const take = () => new Promise<File>((taken) => (finish = taken));
    const checkIn = logs.checkIn({ t1: '20260105', t17: photo.name }, 406, {
      named: new File([], photo.name),
      take,
    });
    checkIn.catch(() => undefined);
    await expect.poll(() => logs.box.items()).toHaveLength(1);
    const [{ id }] = logs.box.items();
    await handOn(server, () => finish(photo));
    expect(logs.latest()).toBeUndefined();
    expect(sentTo(server, 'saveDailyLog')).toEqual([]);
    expect((await TestBed.inject(OutboxFiles).read(logs.box.find(id)!.files[0]))?.size).toBe(4);
  });

  it('keeps their session when something of the one before turns out to wait', async () => {
    const { server } = await openScreen('HomePage');
    const { box } = TestBed.inject(DailyLogs);
    const id = await box.add({ body: { t6: 'Stocktaking' } });
    await handOn(server);
    await expect(box.deliver(id)).rejects.toBeInstanceOf(SessionEnded);
    expect(TestBed.inject(Session).hasExpired()).toBe(false);
  });
});
