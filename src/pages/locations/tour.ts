import { latestPositions, routeOf, tracksOf } from '@sandbox/company/attendance/tracks';
import { today } from '@sandbox/company/days';
import { administrator, employee, officer } from '@sandbox/company/people';
import { places } from '@sandbox/company/places';
import type { Tour } from '@/tour/row';
import type { locationsScreens } from './screens';

export const locationsTour: Tour<typeof locationsScreens> = {
  CheckinadminPage: { as: administrator, params: (world) => ({ carrydata: places(world)[0] }) },
  LocationlistPage: { as: administrator },
  ShowmapLocationPage: {
    as: administrator,
    params: () => ({ data: { lat: '16.8253', lng: '96.1289', na: 'Head Office', city: 'Yangon', con: 'Details' } }),
  },
  ShowmapPage: { params: () => ({ data: { lat: 16.8253, lng: 96.1289 } }) },
  ShowmapRoutePage: {
    as: officer,
    params: (world) => ({ data: { datalist: routeOf(world, employee, today(world)) }, empSyskey: employee }),
  },
  ShowmapdetailPage: {
    as: officer,
    params: (world) => ({ data: { dataList: latestPositions(world, employee) }, empSyskey: employee }),
  },
  TrackingRootDetailPage: { as: officer, params: (world) => ({ data: tracksOf(world, employee)[1] }) },
  TrackingRootPage: { as: officer, params: () => ({ data: { syskey: employee } }) },
  WorkFromHomePage: {},
};
