import { administrator, employee } from '@sandbox/company/people';
import type { Tour } from '@/tour/row';
import type { accountScreens } from './screens';

export const accountTour: Tour<typeof accountScreens> = {
  ChangeDeviceidPage: {
    as: administrator,
    params: () => ({ data: { syskey: 3, t1: '+959700000003', t2: 'V-003', t3: 'Ma Aye Chan', t4: 'Redmi Note 12' } }),
  },
  ChangePasswordPage: {},
  CheckinQrPage: {},
  DomainpopoverPage: { as: 'nobody' },
  EmployeeCardPage: {},
  LoginUserPage: { as: administrator },
  PopoverPage: { how: 'menu' },
  Profile1Page: {
    params: () => ({ param_ph: '+959700000003', paramsk: { empSK: employee, personSK: employee + 2000 } }),
  },
  ProfilePage: {},
  QrblankpagePage: { params: ({ origin }) => ({ data: JSON.stringify({ type: 5, urlname: `${origin}/harbour` }) }) },
  RegisterOtpPage: { as: 'nobody', params: () => ({ fromPage: 'register', data: '+959700000004' }) },
  RegisterPage: { as: 'nobody', how: 'root' },
  SettingpopoverPage: { as: 'nobody', how: 'menu' },
  UrlformPage: { as: 'nobody' },
};
