import { configListOf } from '../../company/access/configuration.ts';
import type { Answer, Answers, World } from '../../company/world.ts';

/** The configuration list of each tenant. */
export function configuration(world: World): Answers {
  const read: Answer = ({ domain }) => ({ state: true, dataList: configListOf(world, domain) });
  return {
    'serviceLogin/getConfigList': read,
    'serviceLogin/updateConfig': ({ domain, syskey, n1, n2, n3 }) => {
      const entry = configListOf(world, domain).find((entry) => entry.syskey === Number(syskey));
      if (!entry) return { state: false, msgDesc: 'There is no such setting.' };
      Object.assign(entry, { n1, n2, n3 });
      return { state: true, msgDesc: 'Updated successfully.' };
    },
    'serviceRegistrationAPI/getVantorConfigList': read,
  };
}
