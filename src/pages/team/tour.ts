import { chatKey, conversationsOf, listed } from '@sandbox/company/chat/conversations';
import { employee, officer } from '@sandbox/company/people';
import { foundEmployee } from '@/records/attendance/qr';
import type { Tour } from '@/tour/row';
import type { teamScreens } from './screens';

export const teamTour: Tour<typeof teamScreens> = {
  CoordinationMemnbersPage: {
    as: officer,
    params: (world) => {
      const reader = chatKey(world.company.person(officer)!);
      const group = conversationsOf(world, reader).find(({ name }) => name)!;
      return { data: listed(world, group, reader) };
    },
  },
  DetailorgPage: { as: officer, params: () => ({ data: { syskey: employee, empSK: employee } }) },
  MyteaminfoPage: { as: officer, params: () => ({ empSK: employee }) },
  MyteamorgPage: { as: officer, params: () => ({ team: 'home' }) },
  TeamEmployeePage: {
    as: officer,
    params: () => ({ data: foundEmployee({ empsyskey: 1018, empID: 'V-018', t2: 'Ko Pyae Sone' }) }),
  },
};
