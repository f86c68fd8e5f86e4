import { subDays } from 'date-fns';
import { menuKey } from '@sandbox/company/access/menus';
import { dayText } from '@sandbox/company/days';
import { placesAtHeadOffice } from '@sandbox/company/places';
import type { Tour } from '@/tour/row';
import type { homeScreens } from './screens';

const place = 'Head Office, Yangon';

export const homeTour: Tour<typeof homeScreens> = {
  HomePage: { how: 'root' },
  HomePaperlessPage: { params: () => ({ myofficesys: menuKey('HomePaperlessPage') }) },
  PopoverConfirmLocationPage: {
    how: 'dialog',
    params: () => ({ name: '#WFH - Ma Aye Chan', latitude: '16.840900', longitude: '96.173500' }),
  },
  PopoverTimeinout2Page: {
    as: 1005,
    how: 'dialog',
    params: (world) => ({
      previousdate: dayText(subDays(world.now(), 1)),
      serverTime: '17:30',
      mylocdata: placesAtHeadOffice(world),
    }),
  },
  PopoverTimeinoutPage: {
    how: 'dialog',
    params: (world) => ({
      inouttext: 'In',
      serverTime: '08:52',
      showplace: '16.825300,96.128900',
      countparam: 12,
      mylocdata: placesAtHeadOffice(world),
      flag: true,
    }),
  },
  TimeinoutDetailPage: {
    params: () => ({
      obj: { time: '08:52', inouttext: 'In', imagename: '', locname: place, lat: 16.8253, lng: 96.1289 },
    }),
  },
};
