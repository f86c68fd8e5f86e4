import type { AppEvents } from '@/providers/events';
import type { TextPair } from '@/providers/texts/language';
import type { ApprovalBundle } from '@/records/requests/approval';
import type { RequestStatus } from '@/records/requests/request';

/** What an approver can make of a request. */
export type Verdict = Extract<RequestStatus, 'approved' | 'rejected'>;

/** How many people a question names. */
const mostNames = 6;

export const verdictTexts: Record<Verdict, TextPair> = {
  approved: ['Approve', 'ထောက်ခံမည်'],
  rejected: ['Reject', 'ငြင်းဆိုမည်'],
};

/** Names of people, each once; of many, the first ones and how many more there are. */
export function peopleText(names: readonly string[]): string {
  const each = [...new Set(names)];
  const more = each.length - mostNames;
  return [...each.slice(0, mostNames), ...(more > 0 ? [`+${more}`] : [])].join(', ');
}

/** What is on offer for requests of a status: both verdicts at first, later the other one, if that can be reversed. */
export function verdictsOn(status: RequestStatus | undefined, reversible: readonly RequestStatus[]): Verdict[] {
  if (status === 'submitted') return ['rejected', 'approved'];
  if (!status || !reversible.includes(status)) return [];
  return [status === 'rejected' ? 'approved' : 'rejected'];
}

/** One decision, on one request or on many. Its steps are taken in this order. */
export interface Decision {
  /** Leave requests about whose handover the server may have something to say first. */
  handover?: object[];
  /** What the approver must answer with "Yes", and whom it is about. */
  confirmation?: string;
  people?: string;
  /** Set when the tenant may want a reason; its window closes after `patience` milliseconds. */
  reason?: { patience?: number };
  /** Under which status the requests were listed, and whether they still are as the approver has read them. */
  read?: { status: RequestStatus; isCurrent(bundle: ApprovalBundle): boolean };
  /** Why it cannot be sent: nothing more is asked then. */
  objection?: string;
  operation: string;
  callSite: number;
  body(reason?: string): object;
  /** True when the screen is covered while it is sent. */
  covers?: boolean;
  /** Which requests it is about, for the inbox to drop. */
  decides?: Pick<AppEvents['decided'], 'kind' | 'keys'>;
  /** Whether it shows among the approver's requests of that status: the answer to a decision can get lost. */
  seenIn?: { status: RequestStatus; has(bundle: ApprovalBundle): boolean };
  /** Who else loads again beside the inbox. */
  event?: 'requesttraining';
}

/** Whether two decisions have a request in common. */
export function isAbout({ decides: one }: Decision, { decides: other }: Decision): boolean {
  return one?.kind === other?.kind && !!one?.keys.some((key) => other?.keys.includes(key));
}
