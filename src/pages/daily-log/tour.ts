import { dailyLogs } from '@sandbox/company/attendance/daily-logs';
import { employee } from '@sandbox/company/people';
import type { Tour } from '@/tour/row';
import type { dailyLogScreens } from './screens';

export const dailyLogTour: Tour<typeof dailyLogScreens> = {
  CalendarEventPage: {},
  DailylognewPage: {},
  RequestdailylogPage: {},
  RequestdailylognewPage: {
    params: (world) => ({ data: dailyLogs(world).find(({ n1, t4 }) => n1 === employee && !t4), fromPage: 'myDay' }),
  },
};
