import { type ScreenName, screens } from '@/app/screens';
import type { AppLife } from '@/platform/app-life';

/**
 * What most users open on most days, the likeliest first, and last what is slow to open. Together they hold most of what
 * other screens draw.
 */
const everyday: ScreenName[] = [
  'PopoverTimeinoutPage',
  'PopoverCheckinPage',
  'HomePaperlessPage',
  'AttendTrackingTabPage',
  'RequestdailylogPage',
  'SupertabsPage',
  'MessagePage',
  'MyteamorgPage',
  'RequestmainPage',
  'RequestleavePage',
  'PendingmainPage',
  'ChatPage',
  'RequestleavenewPage',
  'RequestdailylognewPage',
  'EmployeeCardPage',
  'HandbooklistPage',
  'PayslipotpPage',
  'ReservationListPage',
];

/** Fetches their code while the phone has nothing else to do, so that a press only has to draw. */
export async function fetchEverydayScreens(appLife: AppLife): Promise<void> {
  await appLife.idle();
  await import('@/providers/screens/windows');
  for (const name of everyday) {
    await appLife.idle();
    await screens[name]();
  }
}
