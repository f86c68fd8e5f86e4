import { inject } from '@angular/core';
import { menuKey, subMenu } from '@sandbox/company/access/menus';
import { administrator } from '@sandbox/company/people';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import type { Tour } from '@/tour/row';
import type { administrationScreens } from './screens';

const dashboardsyskey = menuKey('InfographicPage');

export const administrationTour: Tour<typeof administrationScreens> = {
  AddNewRoPage: { as: administrator },
  AdminPage: { as: administrator, params: () => ({ adsyskey: menuKey('AdminPage') }) },
  ConfigurationsetupPage: { as: administrator },
  GlobalPolicyNewPage: { as: administrator },
  GlobalPolicyPage: { as: administrator },
  HolidaysetuplistPage: { as: administrator },
  InfoConfigPage: {
    as: administrator,
    params: () => ({ dashboardsyskey }),
    before: () =>
      inject(KeyValueStore).set(
        'dashboardConfig',
        subMenu(dashboardsyskey).map((chart) => ({ ...chart, toggle: true })),
      ),
  },
  InfographicPage: { as: administrator, params: () => ({ dashboardsyskey }) },
  RosetuplistPage: { as: administrator },
  WorkingHoursPage: { as: administrator },
};
