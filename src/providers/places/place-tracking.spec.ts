import { TestBed } from '@angular/core/testing';
import { Position } from '@/platform/position/position';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { GeoproviderProvider } from '@/providers/places/geoprovider';
import { Navigation } from '@/providers/screens/navigation';
import { employee, openScreen } from '@/testing/open-screen';
import { sentTo } from '@/testing/servers';

describe('the home screen', () => {
  it('tells once each time it opens at which place of attendance the user is', async () => {
    const fixes = [
      { latitude: 16.8701, longitude: 96.0588 },
      { latitude: 1, longitude: 1 },
    ];
    const position = { provide: Position, useValue: { fix: async () => fixes.shift() } };
    const { server } = await openScreen('HomePage', {}, { providers: [position] });
    await TestBed.inject(CheckinLocations).getLocationList(2);
    const reports = () => sentTo(server, 'saveTrackingData');

    const latest = TestBed.inject(GeoproviderProvider);
    latest.setLatLng(16.8256, 96.1291);
    const at = { domain: 'demo', t1: '', t2: '', n1: employee };
    const first = { ...at, t3: 'Head Office, Yangon', n2: 16.8253, n3: 96.1289, n4: '5001' };
    await expect.poll(reports).toEqual([first]);
    latest.setLatLng(16.8253, 96.1289);

    await TestBed.inject(Navigation).setRoot('HomePage');
    const second = { ...at, t3: 'Warehouse, Hlaing Tharyar', n2: 16.8701, n3: 96.0588, n4: '5002' };
    await expect.poll(reports).toEqual([first, second]);
    await TestBed.inject(Navigation).setRoot('HomePage');
    await expect.poll(() => latest.getLatLng()).toEqual({ latitude: 1, longitude: 1 });
    expect(reports()).toEqual([first, second]);
  });
});
