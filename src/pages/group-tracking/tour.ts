import { dailyLogs } from '@sandbox/company/attendance/daily-logs';
import { conversation, listed } from '@sandbox/company/chat/conversations';
import { administrator } from '@sandbox/company/people';
import type { World } from '@sandbox/company/world';
import type { Tour } from '@/tour/row';
import type { groupTrackingScreens } from './screens';

const channelkey = 501;
const name = 'First Aid Training';
const firstAid = (world: World) => listed(world, conversation(world, channelkey)!, 7003);

function lastDay(world: World) {
  const { t1 } = dailyLogs(world).find(({ n16 }) => n16 === channelkey)!;
  return { report: { t1, dateorg: t1, n1: 3 }, chatData: firstAid(world) };
}

export const groupTrackingTour: Tour<typeof groupTrackingScreens> = {
  AddSchedulePage: { params: () => ({ channelkey }) },
  ChatGroupTrackingreportInvalidPage: { params: lastDay },
  ChatGroupTrackingReportListPage: { params: (world) => ({ data: firstAid(world), gpsys: channelkey }) },
  ChatGroupTrackingreportOkPage: { params: lastDay },
  ChatGroupTrackingreportPage: { params: lastDay },
  ChatGroupTrackingreportTabsPage: { params: lastDay },
  ClassSchedulePage: { params: () => ({ gpsk: channelkey, name }) },
  ClassScheduleUpdatePage: { params: () => ({ gpsk: channelkey }) },
  CreatejobListPage: { as: administrator },
  CreateJobPage: { as: administrator },
  CreateSchedulePage: { params: () => ({ channelkey, isInstructor: true }) },
  EmailSummaryPage: { params: () => ({ gpName: name, gpsys: channelkey }) },
  PopoverForSchedulePage: { how: 'menu' },
  SchedulelistPage: { as: administrator },
  SchedulePage: { as: administrator },
  UserAttendancePage: { params: (world) => ({ data: firstAid(world) }) },
};
