/*
 * Answers the calls around a session: whether it is valid, how much is unread, the notifications
 * themselves, and its end. Several endpoints share one answer, either isValid or endSession. The
 * badge count and the marking as read both build on unread, so a row marked as read drops out of
 * the next count.
 */
import { format, subMonths } from 'date-fns';
import { unreadMessages } from '../company/chat/conversations.ts';
import { notificationsOf } from '../company/notifications.ts';
import type { Answer, Answers, World } from '../company/world.ts';

/** What the app asks at every start and at the end of a session. */
export function shell(world: World): Answers {
  const isValid: Answer = (_, { person }) => ({ state: !!person });
  // The session to close is the one named in the body. Unregistering uses this too, and does
  // nothing more.
  const endSession: Answer = ({ sessionID }) => {
    world.company.closeSession(sessionID);
    return { state: true };
  };
  const unread = (empSK?: number) => notificationsOf(world, empSK).filter(({ n2 }) => n2 === 0);
  return {
    'serviceLogin/allnotification': (_, { person }) => ({
      state: !!person,
      noticount: unread(person?.empSK).length,
      chatnoticount: person ? unreadMessages(world, person) : 0,
      wfhflag: !!person?.hasHome,
    }),
    'serviceNotification/getNotilist': ({ start, end }, { person }) => {
      // The end is exclusive, so 0 and 10 give the first ten rows. The total is taken before the
      // cut.
      const rows = notificationsOf(world, person?.empSK);
      return { totalCount: rows.length, data: rows.slice(Number(start), Number(end)) };
    },
    'serviceNotification/updateNoti': ({ syskey }, { person }) => {
      // Filtering copies the list but not its rows, so n2 is set on the very objects that
      // notificationsOf gave.
      for (const row of unread(person?.empSK)) if (row.n1 === syskey) row.n2 = 1;
      return { state: true };
    },
    'serviceRegistrationAPI/saveDeviceRegistrationId': () => ({ state: true }),
    'serviceAttendance/checkvalidUser1': isValid,
    'serviceLogin/checkValidMailUser': isValid,
    'serviceLogin/LoginOut': endSession,
    'serviceLogin/logOut': endSession,
    'serviceLogin/logout': endSession,
    'serviceReg/unregisterEmployee': endSession,
    'serviceRegistrationAPI/logout': endSession,
    'serviceLogin/updateVersion1': () => ({ state: true, keyResult: '0', msgCode: '', msgDesc: '' }),
    'serviceChat/getfromdateandtodate': () => ({
      state: true,
      fromDate: format(subMonths(new Date(), 1), 'yyyyMMdd'),
      todate: format(new Date(), 'yyyyMMdd'),
    }),
  };
}
