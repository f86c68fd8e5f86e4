import {
  overtimeBasis,
  overtimeDecision,
  overtimeHead,
  overtimeRemoval,
  overtimeSave,
} from '@/providers/requests/overtime-kind';
import { type RequestKind, type RequestRow, statusText } from '@/providers/requests/request-kind';
import { thousandSeparator } from '@/providers/texts/number-texts';
import { shownDay } from '@/providers/texts/time-texts';
import type { OvertimeRow } from '@/records/requests/overtime';
import { requestStatus } from '@/records/requests/request';

const payments: Record<string, RequestRow['notice']> = {
  0: { text: 'Payment ~ pending', color: 'danger' },
  1: { text: 'Payment ~ paid', color: 'success' },
};

export const claimKind: RequestKind<OvertimeRow> = {
  ...overtimeBasis(0, 284),
  title: ['Claim', 'ငွေတောင်းခံလွှာ'],
  storeKey: 'claimNS',
  row(claim) {
    const { t1, t4, t5, n2, n5, n15, type, currency } = claim;
    const amount = thousandSeparator(n2);
    const lines = [shownDay(t1), `${type} ( ${amount} )${currency} ${statusText(n5, t4)}`, t5];
    // A rejected claim waits for no payment.
    const isPayable = n15 === '1' || requestStatus(n5) !== 'rejected';
    return { ...overtimeHead(claim), lines, notice: isPayable ? payments[n15] : undefined };
  },
  save: { ...overtimeSave, callSite: 289 },
  secondDecision: {
    lastDay: ({ t2 }) => t2,
    // The form adds the claim's type, of which a row has only the name.
    fields: (claim, status) => ({ ...overtimeDecision(claim, status), n2: claim.n2, n4: claim.n4 }),
  },
  remove: {
    ...overtimeRemoval,
    list: { callSite: 285, refusal: "Cann't Delete!" },
    form: { callSite: 290, refusal: "Can't Delete!" },
  },
  reloadEvent: 'getclaimlist',
};
