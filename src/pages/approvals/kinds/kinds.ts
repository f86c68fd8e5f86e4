import type { ApprovalBundle } from '@/records/requests/approval';
import type { ApprovalKind } from './approval-kind';
import { incomplete, unregistered } from './corrections';
import { dailyLog } from './daily-log';
import { leave } from './leave';
import { claim, earlyOut, lateArrival, overtime } from './overtime';
import { training } from './training';
import { travel } from './travel';

/** What a bundle holds beside the groups of the inbox: the changes of profiles stand under them. */
type Other = 'admin' | 'tempdataset';

/** For each set of a bundle the English label that the approval menu has for its kind, and the kind. */
const kindOf: Record<Exclude<keyof ApprovalBundle, Other>, [label: string, kind: ApprovalKind]> = {
  attApprovaldataset: ['Incomplete', incomplete],
  claimdataset: ['Claim', claim],
  dailylog: ['Dailylog', dailyLog],
  earlydataset: ['Early Out', earlyOut],
  latedataset: ['Late Arrival', lateArrival],
  leavedataset: ['Leave', leave],
  otdataset: ['Overtime', overtime],
  traingRequestDataset: ['Training', training],
  travelDataset: ['Travel', travel],
  unregisterdataset: ['Unregister', unregistered],
};

/** The kinds of the inbox, by their label. */
export const kinds = new Map(Object.values(kindOf));
