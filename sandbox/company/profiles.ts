import type { ProfileChangeRequest } from '../../src/records/requests/approval.ts';
import { store, type World } from './world.ts';

/** Everybody's NRC number (`t4`), date of birth (`t5`) and address (`t6`), by their key. */
export const personalData = store(
  ({ company }) =>
    new Map(
      company.people.map(({ empSK }) => [
        empSK,
        {
          t4: `12/KAMANA(N)${empSK}45`,
          t5: `1990${String((empSK % 12) + 1).padStart(2, '0')}15`,
          t6: 'No. 12, Bo Aung Kyaw Street, Yangon',
        },
      ]),
    ),
);

/** The requests to change a profile. Ko Wai Yan has moved, and has a new e-mail address. */
export const profileChanges = store((world): ProfileChangeRequest[] => {
  const { empSK, userId: empid, userName: empname, department } = world.company.person(1015)!;
  const { t4, t5: t3 } = personalData(world).get(empSK)!;
  const changed = { t1: 'wai.yan@demo.example', t2: 'No. 7, Inya Road, Kamayut, Yangon' };
  return [{ syskey: 401, empSK, empid, empname, ...changed, t3, t4, t5: department, t8: '', n1: empSK + 2000, n2: 1 }];
});

/** Approves (2) or rejects (3) a request; an approved one becomes the profile. */
export function decideProfileChange(world: World, request: ProfileChangeRequest, status: number): void {
  request.n2 = status;
  if (status !== 2) return;
  const { empSK, t1, t2, t3, t4, t8 } = request;
  const person = world.company.person(empSK)!;
  Object.assign(person, { email: t1 || person.email, t2: t8 || person.t2 });
  personalData(world).set(empSK, { t4, t5: t3, t6: t2 });
}
