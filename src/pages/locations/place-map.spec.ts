import { TestBed } from '@angular/core/testing';
import { userEvent } from 'vitest/browser';
import { NetworkProvider } from '@/platform/network/network';
import { Events } from '@/providers/events';
import { Global } from '@/providers/global';
import { FetchMapScript } from '@/providers/places/map-service';
import { Navigation } from '@/providers/screens/navigation';
import { sandbox } from '@/settings';
import { employee, openScreen } from '@/testing/open-screen';
import { failsWith } from '@/testing/servers';
import type { Sandbox } from '@sandbox/sandbox';

const visit = (t7: string, n9: number | string, n10: number | string, more: object = {}) => ({
  t7,
  t3: '9:05 AM',
  n2: 0,
  n9,
  n10,
  ...more,
});

const openRoute = (datalist: object[], providers = {}) =>
  openScreen('ShowmapRoutePage', { data: { datalist }, empSyskey: employee }, providers);

describe('maps', () => {
  it('hand back where the user has put the marker', async () => {
    const { page } = await openScreen('HomePage');
    const heard: unknown[] = [];
    TestBed.runInInjectionContext(() => TestBed.inject(Events).on('mapdragloc', (place) => heard.push(place)));
    const open = () =>
      TestBed.inject(Navigation).ask('ShowmapPage', { data: { lat: '-16.8', lng: '96.1' }, page: 'change-group-name' });
    const save = page.getByRole('button', { name: 'Save' });

    const kept = open();
    await save.click();
    expect(await kept).toBeUndefined();

    const moved = open();
    await userEvent.dragAndDrop(page.getByRole('button', { name: 'Marker' }), save);
    await save.click();
    expect(await moved).toMatch(/^-16\.7\d{5},96\.1\d{5}$/);
    expect(heard).toEqual([undefined, await moved]);
  });

  it('join the places of a route, and tell of each in plain text', async () => {
    const { page } = await openRoute([
      visit('Nowhere', 0, '', { n2: 1 }),
      visit('<b>Hledan</b>', '16.8245', '96.1301', { n2: '1', t6: 'Price list<br>\u1031\u1005\u103a\u1038' }),
      visit('Sule', 16.7743, 96.1588, { t3: null, t6: null }),
      visit('Office', 16.9253, 96.1289),
    ]);
    await page.getByTitle(/<b>Hledan/).click();
    const lines = ['<b>Hledan</b>', '9:05 AM', 'Price list', '\u1005\u103b\u1031\u1038', '16.8245,96.1301'];
    await expect.element(page.getByText(/Price list/)).toHaveTextContent(lines.join(' '));
    expect(document.querySelectorAll('google-map svg line')).toHaveLength(2);
    expect(document.querySelectorAll('google-map img[src*="green"]')).toHaveLength(1);
    await expect.element(page.getByTitle(/Nowhere/)).not.toBeInTheDocument();
  });

  it.each([
    ['the script', { provide: FetchMapScript, useValue: () => Promise.reject(new Error('offline')) }],
    ['a key', { provide: Global, useValue: { ...sandbox('localhost', 4300), mapKey: '' } }],
  ])('list the places without %s', async (_, provider) => {
    const { page } = await openRoute([visit('Hledan', 16.8245, 96.1301)], { providers: [provider] });
    await expect.element(page.getByRole('main').getByText('Fail to show map.')).toBeVisible();
    await expect.element(page.getByText(/Hledan/)).toHaveTextContent('Hledan 9:05 AM 16.8245,96.1301');
  });

  it('list the places when the network has gone since the last map', async () => {
    const { page } = await openRoute([visit('Hledan', 16.8245, 96.1301)]);
    await expect.element(page.getByTitle(/Hledan/)).toBeVisible();
    vi.spyOn(TestBed.inject(NetworkProvider), 'checkNetwork').mockReturnValue(false);
    await TestBed.inject(Navigation).push('ShowmapPage', { data: { lat: 16.7, lng: 96.1 } });
    await expect.element(page.getByText('16.7,96.1')).toBeVisible();
  });

  it('list the places when the service refuses the key', async () => {
    const { page } = await openRoute([visit('Hledan', 16.8245, 96.1301)]);
    await expect.element(page.getByTitle(/Hledan/)).toBeVisible();
    (window as unknown as { gm_authFailure: () => void }).gm_authFailure();
    await expect.element(page.getByRole('heading', { name: /Hledan/ })).toBeVisible();
    await TestBed.inject(Navigation).push('ShowmapPage', { data: { lat: 16.7, lng: 96.1 } });
    await expect.element(page.getByText('16.7,96.1')).toBeVisible();
  });

  it('say so when no place is known', async () => {
    const { page } = await openRoute([visit('Nowhere', '0', '0', { n2: 1 })]);
    await expect.element(page.getByText('Unknown Location.')).toBeVisible();
  });

  it.each([null, { state: false, msgDesc: 'No record' }])('say so for whoever has no record: %j', async (reply) => {
    const prepare = (server: Sandbox) => server.on('serviceAttendance/readLasttRecord', () => reply);
    const { page } = await openScreen('ShowmapdetailPage', { data: {}, empSyskey: employee }, { prepare });
    await expect.element(page.getByText('Unknown Location.')).toBeVisible();
  });

  it('show the surroundings of the last time in when there is no list', async () => {
    const { page, server } = await openScreen('ShowmapdetailPage', { data: {}, empSyskey: employee });
    await expect.poll(() => document.querySelector('google-map')).not.toBeNull();
    expect(server.requests.at(-1)).toMatchObject({ operation: 'serviceAttendance/readLasttRecord' });

    server.on('serviceAttendance/readLasttRecord', failsWith(502));
    await TestBed.inject(Navigation).push('ShowmapdetailPage', { data: {}, empSyskey: employee });
    await expect.element(page.getByText("Can't connect right now. [006-354]")).toBeVisible();
    await expect.element(page.getByText('Unknown Location.')).not.toBeInTheDocument();
  });
});
