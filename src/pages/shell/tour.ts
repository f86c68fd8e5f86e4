import type { Tour } from '@/tour/row';
import type { shellScreens } from './screens';

export const shellTour: Tour<typeof shellScreens> = {
  BackgroundLocationPage: {},
  FontPopOver: {},
  HomeTabPage: {},
  HomepopoverPage: { how: 'menu' },
  ImageViewmorePage: { params: ({ files }) => ({ data: files.address('leave/certificate.svg') }) },
  LanguagePage: {},
  LanguagePopOver: {},
  NotiListPage: {},
  ThemePage: {},
};
