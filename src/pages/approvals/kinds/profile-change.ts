import { rowsOf } from '@/providers/lists/server-list';
import { shownDay } from '@/providers/texts/time-texts';
import { type CurrentProfile, currentProfile, type ProfileChangeRequest } from '@/records/requests/approval';
import { statusCode } from '@/records/requests/request';
import { type DetailKind, textField } from './approval-kind';

/** The inbox counts these requests, but has no group for them. */
export const profileChange: DetailKind<ProfileChangeRequest, CurrentProfile> = {
  title: ['Profile', 'Profile'],
  isInEnglish: true,
  reversible: ['approved'],
  lookup: ({ empSK }) => ({
    operation: 'serviceLogin/readByprofile',
    fields: { empSK },
    reply: rowsOf(currentProfile, (profile) => [profile]),
    callSite: 371,
  }),
  fields({ empid, empname, t1, t2, t3, t4, t5 }, { listed }) {
    const current = listed.at(0);
    const compared = (label: string, value: string, before = value) => ({ label, value, isChanged: value !== before });
    return [
      [textField('ID', empid)],
      [textField('Name', empname)],
      [compared('NRC', t4, current?.t4)],
      [compared('Date of birth', shownDay(t3), current && shownDay(current.t5))],
      [!!t1 && compared('Email', t1, current?.t7)],
      [textField('Department', t5)],
      [compared('Address', t2, current?.t6)],
    ];
  },
  decision: ({ syskey, empSK, empid, t1, t2, t3, t4, t8, n1 }, { verdict, user }) => ({
    objection: empSK === user.empSK ? "You can't approve/reject your profile request" : undefined,
    operation: 'serviceLogin/approveprofile',
    callSite: 370,
    body: () => ({ n2: statusCode(verdict), syskey, empSK, t1, t2, t4, t3, t8, empid, n1 }),
  }),
  closesWhenRefused: true,
};
