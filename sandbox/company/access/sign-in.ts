/*
 * Assembles the account data that a client receives once its user is accepted. Most of it is
 * copied from the person, and the links are built on the origin of the world. Building the reply
 * also opens a session, so it should be called once for each sign-in and not merely to read the
 * data.
 */
import type { UserData } from '../../../src/records/account/session.ts';
import { knownByEmail, type Person } from '../people.ts';
import type { World } from '../world.ts';

/** The reply that accepts a user. */
export function signedIn(world: World, person: Person): Omit<UserData, 'email' | 'domain'> & { state: true } {
  const { position, department, userName, userId, empSK } = person;
  // The other keys are fixed offsets from `empSK`: 1003 gives 3003 for `personSK`, 5003 for
  // `usersyskey` and 7003 for `n7`, which is 0 for somebody new to chat.
  return {
    state: true,
    empSK,
    userId,
    userName,
    sessionID: world.company.openSession(person),
    usersyskey: empSK + 4000,
    personSK: empSK + 2000,
    t1: empSK === knownByEmail ? person.email : person.phone,
    t2: person.t2,
    t7: person.email,
    t8: person.t2,
    n7: person.isNewToChat ? 0 : empSK + 6000,
    photostatus: world.files.photostatus,
    link: `${world.origin}/files/employee/`,
    orderlink: `${world.origin}/files`,
    azuretoken: world.files.accessToken,
    payrollLink: `${world.origin}/demo`,
    menuList: [],
    phonedata: { position, department },
    position,
    department,
    ro: person.ro,
    admin: person.admin,
    attID: `A${empSK}`,
    msg: person.hasPhoneBook ? 1 : 0,
    disapprove: false,
    imagepath: '',
  };
}
