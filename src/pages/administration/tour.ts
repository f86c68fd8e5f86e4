import { menuKey } from '@sandbox/company/menus';
import { administrator } from '@sandbox/company/people';
import type { Tour } from '@/tour/row';
import type { administrationScreens } from './screens';

export const administrationTour: Tour<typeof administrationScreens> = {
  AdminPage: { as: administrator, params: () => ({ adsyskey: menuKey('AdminPage') }) },
};
