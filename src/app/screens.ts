import type { InputSignalWithTransform } from '@angular/core';
import { accountScreens } from '@/pages/account/screens';
import { administrationScreens } from '@/pages/administration/screens';
import { approvalsScreens } from '@/pages/approvals/screens';
import { attendanceScreens } from '@/pages/attendance/screens';
import { chatScreens } from '@/pages/chat/screens';
import { checkinScreens } from '@/pages/checkin/screens';
import { claimsOvertimeScreens } from '@/pages/claims-overtime/screens';
import { dailyLogScreens } from '@/pages/daily-log/screens';
import { groupTrackingScreens } from '@/pages/group-tracking/screens';
import { homeScreens } from '@/pages/home/screens';
import { lateEarlyScreens } from '@/pages/late-early/screens';
import { learningScreens } from '@/pages/learning/screens';
import { leaveScreens } from '@/pages/leave/screens';
import { locationsScreens } from '@/pages/locations/screens';
import { payslipScreens } from '@/pages/payslip/screens';
import { performanceScreens } from '@/pages/performance/screens';
import { requestsScreens } from '@/pages/requests/screens';
import { shellScreens } from '@/pages/shell/screens';
import { workplaceScreens } from '@/pages/workplace/screens';
import { summariesScreens } from '@/pages/summaries/screens';
import { teamScreens } from '@/pages/team/screens';
import type { Close } from '@/providers/screens/navigation';

/** Every screen by the name others open it by; its code is fetched when it first opens. */
export const screens = {
  ...accountScreens,
  ...administrationScreens,
  ...approvalsScreens,
  ...attendanceScreens,
  ...chatScreens,
  ...checkinScreens,
  ...claimsOvertimeScreens,
  ...dailyLogScreens,
  ...groupTrackingScreens,
  ...homeScreens,
  ...lateEarlyScreens,
  ...learningScreens,
  ...leaveScreens,
  ...locationsScreens,
  ...payslipScreens,
  ...performanceScreens,
  ...requestsScreens,
  ...shellScreens,
  ...workplaceScreens,
  ...summariesScreens,
  ...teamScreens,
};

export type Screens = typeof screens;

export type ScreenName = keyof Screens;

export type ScreenClass<N extends ScreenName> = Awaited<ReturnType<Screens[N]>>;

type Screen<N extends ScreenName> = InstanceType<ScreenClass<N>>;
type InputValue<I> = I extends () => infer R ? (I extends InputSignalWithTransform<R, infer V> ? V : never) : never;
type InputNames<S> = { [K in keyof S]: [InputValue<S[K]>] extends [never] ? never : K }[keyof S];

/** The parameters a screen takes: its public inputs. */
export type ScreenParams<N extends ScreenName> = { [K in InputNames<Screen<N>>]?: InputValue<Screen<N>[K]> };

/** What a screen hands back to its opener when it closes itself. */
export type ScreenResult<N extends ScreenName> = Screen<N> extends { close: Close<infer R> } ? R : never;
