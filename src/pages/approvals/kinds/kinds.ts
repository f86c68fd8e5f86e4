import type { ApprovalKind } from './approval-kind';
import { incomplete, unregistered } from './corrections';
import { dailyLog } from './daily-log';
import { leave } from './leave';
import { claim, earlyOut, lateArrival, overtime } from './overtime';
import { training } from './training';
import { travel } from './travel';

/** The kinds of the inbox, by the English label that the approval menu has for them. */
export const kinds = new Map<string, ApprovalKind>([
  ['Claim', claim],
  ['Dailylog', dailyLog],
  ['Early Out', earlyOut],
  ['Incomplete', incomplete],
  ['Late Arrival', lateArrival],
  ['Leave', leave],
  ['Overtime', overtime],
  ['Training', training],
  ['Travel', travel],
  ['Unregister', unregistered],
]);
