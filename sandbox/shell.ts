import { format, subMonths } from 'date-fns';
import type { Answer, Answers, Sandbox } from './sandbox.ts';

/** What the app asks at every start and at the end of a session, and the stored files. */
export function shell(sandbox: Sandbox): Answers {
  const isValid: Answer = (_, { person }) => ({ state: !!person });
  const endSession: Answer = ({ sessionID }) => {
    sandbox.company.closeSession(sessionID);
    return { state: true };
  };
  return {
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
