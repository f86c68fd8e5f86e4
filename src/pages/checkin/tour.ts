import { inject } from '@angular/core';
import { today } from '@sandbox/company/days';
import { administrator, employee } from '@sandbox/company/people';
import { placesAtHeadOffice } from '@sandbox/company/places';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import type { Tour } from '@/tour/row';
import type { checkinScreens } from './screens';

const here = { serverTime: '10:15 AM', locname: 'Head Office, Yangon', lat: 16.8253, lng: 96.1289 };

export const checkinTour: Tour<typeof checkinScreens> = {
  PopoverCheckinPage: {
    how: 'dialog',
    params: (world) => ({ ...here, locdata: placesAtHeadOffice(world), flag: true }),
  },
  PopoverGroupCheckinPage: { how: 'dialog', params: () => ({ ...here, className: 'First Aid Training' }) },
  QrDetailPage: {
    params: (world) => ({
      otherData: { t4: today(world), t5: '8:58 AM', t6: here.locname, n4: here.lat, n5: here.lng, flag: 'IN' },
      userData: world.company.person(employee),
      confirmFlag: true,
    }),
  },
  ScanQrPage: {
    as: administrator,
    before: () =>
      inject(KeyValueStore).set('qrData', {
        t1: 'V-001',
        t2: 'Daw Khin Thiri',
        n1: administrator,
        domain: 'demo',
        n7: 0,
        n8: 3,
        n9: 0,
        n10: 2,
        t6: here.locname,
        t7: 'Office',
        n4: here.lat,
        n5: here.lng,
        n6: 5001,
      }),
  },
};
