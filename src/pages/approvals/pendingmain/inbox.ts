import { computed, DestroyRef, effect, inject, linkedSignal, type Signal, signal } from '@angular/core';
import { inboxQuestion } from '@/pages/approvals/inbox-question';
import type { ApprovalKind } from '@/pages/approvals/kinds/approval-kind';
import { kinds } from '@/pages/approvals/kinds/kinds';
import { AppLife } from '@/platform/app-life';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import type { DayRange } from '@/providers/lists/chosen-days';
import { rowsOf, serverList } from '@/providers/lists/server-list';
import { resource } from '@/providers/resource';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { menu, type MenuItem, menuItem } from '@/records/home/menu';
import { type ApprovalBundle, approvalBundle } from '@/records/requests/approval';
import type { RequestStatus } from '@/records/requests/request';

/** An answer of the server, with the status and the days that it was asked for. */
export interface Loaded {
  bundle: ApprovalBundle;
  status: RequestStatus;
  days?: DayRange;
  /** Another one for each choice of the approver's. A new request, which brings all days, makes none. */
  choice: object;
}

/** The requests of one kind. */
export interface ApprovalGroup {
  /** The English label, which names the kind, and the Myanmar one. */
  name: string;
  name1: string;
  icon: string;
  kind: ApprovalKind;
  data: { syskey: number }[];
  /** How many the server counts. */
  showcount: number;
}

/** The kinds that every tenant has. */
const fallbackMenu = ['Overtime', 'Claim', 'Leave', 'Travel', 'Training', 'Early Out', 'Late Arrival'];
const menuOf = (names: readonly string[]) => names.map((t1) => menuItem({ t1 }));

/** The approver's requests, in the groups of the menu behind the given entry. It keeps the stored count in step. */
export function inbox(approvalsys: Signal<number | undefined>) {
  const store = inject(KeyValueStore);
  const { ro } = inject(Session).user()!;
  const offered = approvalMenu(approvalsys);

  const question = signal<Omit<Loaded, 'bundle'>>({ status: 'submitted', choice: {} });
  const list = serverList(() => {
    const { status, days, choice } = question();
    return {
      ...inboxQuestion(status, days),
      reply: rowsOf(approvalBundle, (bundle): Loaded[] => [{ bundle, status, days, choice }]),
    };
  });
  const loaded = computed(() => list.rows().at(0));
  /** What has been decided since the last answer, which still has it. The next one may be long in coming. */
  const decided = linkedSignal<Loaded | undefined, ReadonlyMap<object, readonly number[]>>({
    source: loaded,
    computation: () => new Map(),
  });
  const reload = () => {
    if (offered.value()?.isKnown === false) offered.reload();
    return list.reload();
  };
  const events = inject(Events);
  events.on('getPendingData', () => question.update(({ status, choice }) => ({ status, choice })));
  // Nobody tells of the pushes that came while the app was away.
  inject(AppLife).onResume(reload, inject(DestroyRef));
  events.on('decided', ({ kind, keys }) =>
    decided.update((before) => new Map(before).set(kind, [...(before.get(kind) ?? []), ...keys])),
  );

  /** The requests of a kind that are still there. */
  function setOf(kind: ApprovalKind, bundle: ApprovalBundle) {
    const [{ rows, total }, gone] = [kind.set(bundle), decided().get(kind) ?? []];
    const left = rows.filter(({ syskey }) => !gone.includes(syskey));
    return { rows: left, total: total - (rows.length - left.length) };
  }

  effect(() => {
    const [menuList, { bundle, status, days } = {}] = [offered.value()?.entries, loaded()];
    // The way here counts all that waits, whatever the list is narrowed down to.
    if (!menuList || !bundle || status !== 'submitted' || days) return;
    const total = menuList.reduce((sum, { t1 }) => sum + setOf(kinds.get(t1)!, bundle).total, 0);
    void store.set('approvalNotiCount', total + bundle.tempdataset.totalCount);
  });

  function groupOf({ t1, t2, t3 }: MenuItem): ApprovalGroup {
    const kind = kinds.get(t1)!;
    const bundle = loaded()?.bundle;
    const isShown = ro !== false || !kind.isForOfficers;
    const { rows, total } = bundle && isShown ? setOf(kind, bundle) : { rows: [], total: 0 };
    // The tenant may choose the icon of the daily log.
    const icon = (t1 === 'Dailylog' && t3) || kind.icon;
    return { name: t1, name1: t2 || t1, icon, kind, data: rows, showcount: total };
  }

  /** While nobody knows the tenant's menu, of the kinds that not every tenant has those show that something waits in. */
  const isOffered = ({ name, showcount }: ApprovalGroup) =>
    offered.value()?.isKnown || fallbackMenu.includes(name) || showcount > 0;

  return {
    groups: computed(() => offered.value()?.entries.map(groupOf).filter(isOffered) ?? []),
    /** The last answer, which stays when a later question gets none. */
    loaded,
    /** How the last question stands. */
    answer: { ...list, reload, isLoading: computed(() => offered.isLoading() || list.isLoading()) },
    /** The days that it is narrowed down to; none for all. */
    days: computed(() => question().days),
    load: (status: RequestStatus, days?: DayRange) => question.set({ status, days, choice: {} }),
  };
}

/**
 * The entries that name a kind, each kind once: of the stored menu, else of the server's, else of the usual one. When the
 * server does not say, they are those of every kind.
 */
function approvalMenu(syskey: Signal<number | undefined>) {
  const server = inject(TenantServer);
  const store = inject(KeyValueStore);

  async function getApprovalMenu(): Promise<MenuItem[] | undefined> {
    const stored = menu(await store.get('approvalmenu').catch(() => undefined)).menuList;
    if (stored.length > 0) return stored;
    const asking = { reply: menu, callSite: 209, quietOffline: true };
    const reply = await server.readOrTell('servicemenu/getSubMenuList1', { syskey: syskey() }, asking);
    if (reply?.menuList.length !== 0) return reply?.menuList;
    // Whoever comes by a push or by voice has no entry to ask for: an empty answer then says nothing of the tenant's menu.
    return syskey() === undefined ? undefined : menuOf(fallbackMenu);
  }

  return resource({
    loader: async () => {
      const told = await getApprovalMenu();
      const entries = (told ?? menuOf([...fallbackMenu, ...kinds.keys()])).filter(({ t1 }) => kinds.has(t1));
      return { entries: [...new Map(entries.map((entry) => [entry.t1, entry])).values()], isKnown: !!told };
    },
  });
}
