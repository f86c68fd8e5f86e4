import type { UserData } from '../src/records/session.ts';
import type { Person } from './company.ts';
import type { Answers, Sandbox } from './sandbox.ts';

/** Registration and sign-in. */
export function account(sandbox: Sandbox): Answers {
  const { company } = sandbox;
  return {
    'serviceRegistrationAPI/checkRegister': ({ t1 }) => {
      const person = company.byAddress(t1);
      return person ? signedIn(sandbox, person) : { state: false, msgCode: '3', msgDesc: 'You are not registered.' };
    },
  };
}

/** The reply that accepts a user. */
export function signedIn(sandbox: Sandbox, person: Person): Omit<UserData, 'email' | 'domain'> & { state: true } {
  const { position, department, userName, userId, empSK } = person;
  return {
    state: true,
    empSK,
    userId,
    userName,
    sessionID: sandbox.company.openSession(person),
    usersyskey: empSK + 4000,
    personSK: empSK + 2000,
    t1: person.phone,
    t2: person.t2,
    t7: person.email,
    t8: person.t2,
    n7: empSK + 6000,
    photostatus: 0,
    link: `${sandbox.origin}/files/employee/`,
    orderlink: `${sandbox.origin}/files`,
    azuretoken: '',
    payrollLink: `${sandbox.origin}/demo`,
    menuList: [],
    phonedata: { position, department },
    position,
    department,
    ro: person.ro,
    admin: person.admin,
    attID: `A${empSK}`,
    msg: 0,
    disapprove: false,
    imagepath: '',
  };
}
