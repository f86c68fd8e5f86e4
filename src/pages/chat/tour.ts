import type { Tour } from '@/tour/row';
import type { chatScreens } from './screens';

export const chatTour: Tour<typeof chatScreens> = {
  ViewPhotoMessagePage: {
    params: ({ files }) => ({ image: files.address('employee/zawmin.svg'), photo: 'zawmin.svg' }),
  },
};
