import { format, subMonths } from 'date-fns';
import { notifications } from './notifications.ts';
import type { Answer, Answers, Sandbox } from './sandbox.ts';

/** What the app asks at every start and at the end of a session, and the stored files. */
export function shell(sandbox: Sandbox): Answers {
  const isValid: Answer = (_, { person }) => ({ state: !!person });
  const endSession: Answer = ({ sessionID }) => {
    sandbox.company.closeSession(sessionID);
    return { state: true };
  };
  const notified = new Map(sandbox.company.people.map(({ empSK }) => [empSK, notifications()]));
  const unread = (empSK?: number) => notified.get(empSK!)?.filter(({ n2 }) => n2 === 0) ?? [];
  return {
    'serviceLogin/allnotification': (_, { person }) => ({
      state: !!person,
      noticount: unread(person?.empSK).length,
      chatnoticount: unread(person?.empSK).filter(({ notitype }) => notitype === 2).length,
      wfhflag: !!person?.hasHome,
    }),
    'serviceNotification/getNotilist': ({ start, end }, { person }) => {
      const rows = notified.get(person?.empSK ?? 0) ?? [];
      return { totalCount: rows.length, data: rows.slice(Number(start), Number(end)) };
    },
    'serviceNotification/updateNoti': ({ syskey }, { person }) => {
      for (const row of unread(person?.empSK)) if (row.n1 === syskey) row.n2 = 1;
      return { state: true };
    },
    'serviceRegistrationAPI/saveDeviceRegistrationId': () => ({ state: true }),
    'serviceAttendance/saveDailyLogwithBatch': () => ({ state: true }),
    'serviceAttendance/checkvalidUser1': isValid,
    'serviceLogin/checkValidMailUser': isValid,
    'serviceLogin/LoginOut': endSession,
    'serviceLogin/logOut': endSession,
    'serviceReg/unregisterEmployee': endSession,
    'serviceRegistrationAPI/logout': endSession,
    'serviceLogin/updateVersion1': () => ({ state: true, keyResult: '0', msgCode: '', msgDesc: '' }),
    'serviceChat/getfromdateandtodate': () => ({
      state: true,
      fromDate: format(subMonths(new Date(), 1), 'yyyyMMdd'),
      todate: format(new Date(), 'yyyyMMdd'),
    }),
    'file/downloadFile': ({ data }, { query }) => ({
      state: true,
      data: (data as { url: string }[]).map(({ url }) => ({
        url: `${sandbox.origin}/files/${query.get('formname')}/${url}`,
      })),
    }),
    'file/fileuploadMobile': () => ({ state: true }),
  };
}
