import { sandbox as settings } from '../../src/settings.ts';
import type { DeviceEntry, EmployeeProfile, LoginUserEntry } from '../../src/records/account/account.ts';
import { changedPasswords, passwordOf } from '../company/access/passwords.ts';
import { signedIn } from '../company/access/sign-in.ts';
import type { Person } from '../company/people.ts';
import { personalData } from '../company/profiles.ts';
import type { Answer, Answers, World } from '../company/world.ts';

/** The codes of the tenants, at all of which the same people work. */
const tenants = ['demo', 'harbour', 'zeb001'];

/** Finding one's tenant, signing in, and everything about one's own account. */
export function account(world: World): Answers {
  return { ...registration(world), ...profile(world), ...password(world), ...devices(world) };
}

function registration(world: World): Answers {
  const { company, origin } = world;
  const { demoAccount } = settings('localhost', 0);
  const codes = new Map<unknown, string>();
  let sent = 0;

  const owner = (id: unknown) => (id === demoAccount.id ? company.person(1005) : company.byAddress(id));
  const refusal = (msgDesc: string) => ({ state: false, msgCode: '3', msgDesc });
  /** Sends a code to an address; whoever brings it back goes by that address, unless they are signed in. */
  const sendCode = (address: unknown, owner = address) => {
    const code = String((sent++ % 9) + 1).repeat(6);
    codes.set(owner, code);
    console.log(`The one-time code for ${address} is ${code}`);
  };

  return {
    'serviceDomain/checkFlagAutoDomain': () => ({ autoDomain: true }),
    'chat/serviceDoamin/getDamainName': (_, { query }) => {
      // The number's plus sign comes as it is, and reads as a blank.
      const isKnown = company.byAddress(query.get('phoneno')?.replace(' ', '+'));
      return { domainlist: isKnown ? [{ domain_name: 'demo' }, { domain_name: 'HARBOUR' }] : [] };
    },
    'serviceDomain/checkDomain': ({ t3 }) => {
      const code = decodeURIComponent(String(t3)).toLowerCase();
      return tenants.includes(code) ? { t1: `${origin}/${code}`, t2: '111', t3: code, t4: code } : { t1: '' };
    },
    'serviceRegistrationAPI/checkRegister': ({ t1, t2, domain }) => {
      const person = owner(t1);
      if (!tenants.includes(String(domain).toLowerCase())) return refusal(`There is no domain "${domain}".`);
      if (!person) return refusal('You are not registered. Please ask your HR department.');
      if (person.boundTo && person.boundTo !== t2) return refusal('Your account belongs to another phone.');
      if (!person.needsCode && t1 !== demoAccount.id) return signedIn(world, person);
      if (t1 === demoAccount.id) codes.set(t1, demoAccount.code);
      else sendCode(t1);
      return { state: false, msgCode: String(t1).includes('@') ? '2' : '1', msgDesc: '' };
    },
    'serviceRegistrationAPI/verifyOTP': ({ t1, otpCode }) =>
      codes.get(t1) === otpCode ? signedIn(world, owner(t1)!) : { state: false, msgDesc: 'The code is wrong.' },
    'serviceOTP/sendmsg': ({ t1, empSK }, { person }) => {
      sendCode(t1 ?? person?.phone, empSK);
      return { status: 0 };
    },
    'serviceOTP/sentOTPEmail': ({ t1, empSK }, { person }) => {
      sendCode(t1 ?? person?.email, empSK);
      return { state: true };
    },
    'serviceOTP/checkOTP': ({ empSK, otpCode }) =>
      codes.get(empSK) === otpCode ? { state: true } : { state: false, msgDesc: 'The code is wrong.' },
    'serviceOTP/checkOTPEmail': ({ empSK, otpCode }) =>
      codes.get(empSK) === otpCode ? { state: true } : { state: false, msg: 'The code is wrong.' },
    'serviceLogin/checkPhnoexit': ({ t1 }) => ({ result: !company.byAddress(t1) }),
    'serviceLogin/checkmailandsendOTP': ({ t1 }) => ({ result: !company.byAddress(t1) }),
    'serviceLogin/readByEmail': ({ t1 }) => signedIn(world, owner(t1)!),
    'chat/service001/registerUser': ({ t1 }) => ({ syskey: company.byAddress(t1)!.empSK + 6000, t1 }),
    'serviceReg/addSKfromChatToUser': ({ t1 }) => {
      const person = company.byAddress(t1);
      if (person) person.isNewToChat = false;
      return { state: !!person };
    },
  };
}

/** What people can read and change of their own record. */
function profile(world: World): Answers {
  const { company, files } = world;
  const changed = (
    person: Person,
    { userName, ...own }: { userName: unknown; t4: unknown; t5: unknown; t6: unknown },
  ) => {
    person.userName = String(userName);
    Object.assign(personalData(world).get(person.empSK)!, own);
    return { state: true };
  };
  return {
    'serviceSummary/readByprofile': (body, { person }): EmployeeProfile => {
      const {
        empSK,
        userId,
        userName,
        phone,
        email,
        position,
        department,
        officer,
        t2: t8,
      } = company.person(body['t1']) ?? person!;
      const { userId: t1, userName: t2, position: t3 } = company.person(officer)!;
      return {
        syskey: empSK + 2000,
        empSK,
        t1: userId,
        t2: userName,
        phoneno: phone,
        t3: department,
        ...personalData(world).get(empSK)!,
        t7: email,
        t8,
        t9: '20240401',
        t10: 'Level 3',
        t11: position,
        t21: '20190701',
        dataList: [{ t1, t2, t3 }],
      };
    },
    'serviceLogin/checkFlagEditProfile': () => ({ editProfile: true, editdob: false }),
    'serviceLogin/updateProfile': ({ empname, t2, t3, t4 }, { person }) =>
      changed(person!, { userName: empname, t4, t5: t3, t6: t2 }),
    'serviceLogin/editprofile': ({ t2, t4, t5, t6 }, { person }) => changed(person!, { userName: t2, t4, t5, t6 }),
    'serviceLogin/saveProfilePhoto': ({ t8 }, { person }) => {
      person!.t2 = String(t8);
      return { state: true, filePath: files.address(`employee/${t8}`) };
    },
    'chat/serviceChat/updateProfileforupdate': ({ syskey }) => ({ state: true, syskey }),
  };
}

function password(world: World): Answers {
  return {
    'servicePassword/changePassword': ({ oldPassword, newPassword }, { person }) => {
      if (atob(String(oldPassword)) !== passwordOf(world, person!)) {
        return { result: false, msg: 'The old password is wrong.' };
      }
      changedPasswords(world).set(person!.empSK, atob(String(newPassword)));
      return { result: true, msg: 'Your password has been changed.' };
    },
    'servicePassword/resetPassword': () => ({
      result: false,
      msgCode: '095',
      msg: 'Your e-mail address is not confirmed. Send the new password to your phone?',
    }),
    'servicePassword/resetPasswordwithPhone': (_, { person }) => {
      changedPasswords(world).delete(person!.empSK);
      return { result: true, msg: `The password zelk123 was sent to ${person!.phone}.` };
    },
  };
}

/** The administrator's list of who is signed in where. */
function devices({ company }: World): Answers {
  const entries = company.people.map(({ phone, userId, userName }, index): LoginUserEntry => ({
    syskey: index + 1,
    t1: phone,
    t2: userId,
    t3: userName,
    t4: index < 5 ? 'Redmi Note 12' : index % 2 ? 'Galaxy A14' : 'iPhone12,8',
  }));
  const known = new Map<unknown, DeviceEntry[]>();
  const forAdministrator =
    (answer: Answer): Answer =>
    (body, asked) =>
      asked.person?.admin ? answer(body, asked) : { state: false, msgDesc: 'Only an administrator may do this.' };
  const devicesOf = (id: unknown) => known.get(id) ?? [{ t1: `first-phone-of-${id}`, n1: 1 }];

  return {
    'serviceLogin/LoginUserList1': forAdministrator(({ pager, searchVal = '' }) => {
      const { start, size } = pager as { start: string; size: number };
      const found = entries.filter((entry) =>
        Object.values(entry).join(' ').toLowerCase().includes(String(searchVal).toLowerCase()),
      );
      return { state: true, dataList: found.slice(Number(start), Number(start) + size), m_totalCount: found.length };
    }),
    'serviceLogin/deletePhone': forAdministrator(({ syskey }) => {
      const place = entries.findIndex((entry) => entry.syskey === syskey);
      if (place >= 0) entries.splice(place, 1);
      return { state: place >= 0 };
    }),
    'serviceLogin/updatelogoutStatusByAdmin': forAdministrator(({ syskey }) => {
      const person = company.byAddress(entries.find((entry) => entry.syskey === syskey)?.t1);
      if (person) company.closeSessions(person);
      return { state: true, msgDesc: 'The sign-in was reset.' };
    }),
    'serviceLogin/adminlogin': forAdministrator(({ t1 }) => ({ state: true, orgtype: devicesOf(t1) })),
    'serviceLogin/UpdateDeviceid': forAdministrator(({ t1, t2 }) => {
      const others = devicesOf(t1).filter((device) => device.t1 !== t2);
      known.set(t1, [{ t1: String(t2), n1: 1 }, ...others.map((device) => ({ ...device, n1: 0 }))]);
      const person = company.byAddress(t1);
      if (person) person.boundTo = String(t2);
      const entry = entries.find((entry) => entry.t1 === t1);
      if (entry) entry.t4 = String(t2);
      return { state: true };
    }),
  };
}
