import { format, subMonths } from 'date-fns';
import type { Answers, Sandbox } from './sandbox.ts';

/** What the app asks at every start, and the stored files. */
export function shell(sandbox: Sandbox): Answers {
  return {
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
