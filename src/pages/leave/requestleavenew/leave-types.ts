import { computed, inject } from '@angular/core';
import { needed } from '@/providers/forms/needed';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { flag, list, record } from '@/records/reader';
import { type LeaveRow, type LeaveType, leaveType } from '@/records/requests/leave';

const typesReply = record({ state: flag, m_arlData: list(leaveType) });

/** The types of leave that the user can ask for; that of a stored request is among them from the start. */
export function leaveTypes(leave: () => LeaveRow | undefined, isWanted: () => boolean) {
  const server = inject(TenantServer);
  const user = inject(Session).user()!;
  /** None when the server cannot say: the user has been told. */
  const read = async (): Promise<LeaveType[] | undefined> => {
    const reply = await server.inquire(
      'serviceLeave/getLeaveTypeList',
      { n1: user.empSK },
      {
        reply: typesReply,
        callSite: 306,
        isDone: ({ state, m_arlData }) => state && m_arlData.length > 0,
        refusal: 'No result found for leave type',
      },
    );
    return reply?.m_arlData;
  };
  const source = needed({ params: () => isWanted() || undefined, read });
  const all = computed(() => {
    const types = source.value() ?? [];
    const { type, typeSK = 0 } = leave() ?? {};
    if (!type || types.some(({ syskey }) => syskey === typeSK)) return types;
    return [{ syskey: typeSK, caption: type, n31: 0 }, ...types];
  });
  return {
    source,
    all,
    entries: computed(() => all().map(({ caption, syskey }) => ({ name: caption, data: syskey }))),
  };
}
