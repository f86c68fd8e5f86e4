import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { pageSize, type TeamMode } from '@/pages/team/team-mode';
import type { Copy } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import { copyFirst } from '@/providers/lists/copy-first';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import { onReopening } from '@/providers/screens/reopening';
import type { CallSite } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { TeamCopies, type TeamCopy } from '@/providers/team/team-copies';
import { type TeamMemberRecord, type TeamReply, teamReply } from '@/records/attendance/team';
import { isWhole, noFilters, type TeamFilters, teamRequest } from '@/pages/team/team-request';

const tables: Partial<Record<TeamMode, TeamCopy>> = { home: 'myteam_home', admin: 'myteam_admin' };

interface TeamAnswer {
  reply: TeamReply;
  isCopy: boolean;
  /** When the server gave it, where that is known. */
  asOf?: Date;
}

/** The team that one screen shows: its stored copy first, then the answer to the latest filters. */
@Service({ autoProvided: false })
export class TeamList {
  private readonly copies = inject(TeamCopies);
  private readonly events = inject(Events);
  private readonly owner = inject(DestroyRef);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user();

  readonly mode = signal<TeamMode>('home');
  /** The key of whose team it is. */
  readonly empSK = signal(0);
  readonly isOwn = computed(() => this.empSK() === this.user?.empSK);
  readonly filters = signal(noFilters);
  /** What stands in the search field, whether or not it was searched for. */
  readonly searchData = signal('');

  /** The latest answer without filters, or its stored copy. */
  private readonly whole = signal<TeamAnswer | undefined>(undefined);
  /** What the rows come from; nothing from the change of a filter until it is answered. */
  private readonly shown = signal<TeamAnswer | undefined>(undefined);

  readonly members = new PagedList((page, callSite) => this.read(page, callSite), {
    key: 'empSK',
    callSite: () => this.request(0).callSite,
  });
  /** Those whom the user has added to their own team. */
  readonly colleagues = computed(() =>
    this.mode() === 'home' ? (this.shown()?.reply.relationdataset.teamlist ?? []) : [],
  );
  /** False while the rows are stored ones: they tell nothing of today. */
  readonly areOfToday = computed(() => !this.shown()?.isCopy);
  /** The person whose team it is. An answer to a filter may name another one. */
  readonly head = computed(() => this.whole()?.reply);
  /** True while that person's record is a stored one. */
  readonly offonData = computed(() => !!this.whole()?.isCopy);

  constructor() {
    onReopening(this.members.catchUp);
  }

  /** Shows the user's team, or that of another. */
  async open(mode: TeamMode, empSK = this.user?.empSK ?? 0): Promise<void> {
    if (empSK !== this.empSK()) {
      this.whole.set(undefined);
      this.show();
    }
    this.mode.set(mode);
    this.empSK.set(empSK);
    await this.refreshData();
  }

  /** Asks again without filters; only the order stays. The whole team shows at once where it is known. */
  readonly refreshData = (): Promise<void> => {
    this.searchData.set('');
    this.filters.update(({ sortingSK }) => ({ ...noFilters, sortingSK }));
    if (this.shown() === this.whole()) return this.members.reload();
    // What is shown from then on answers the new question.
    const answer = this.members.restart(this.filters());
    this.show(this.whole());
    return answer;
  };

  search(): Promise<void> {
    const { search, among } = this.filters();
    return this.narrow({ search: this.searchData(), among: search ? among : this.total() });
  }

  choose(choice: Partial<Pick<TeamFilters, 'checkIn' | 'locatinTypeSK' | 'sortingSK'>>): Promise<void> {
    return this.narrow({ ...choice, search: '', isChosen: true });
  }

  directRPOnOff(directRO: boolean): Promise<void> {
    return this.narrow({ directRO, search: '', isChosen: this.filters().checkIn !== 'All' });
  }

  /** How many members a search may find. Nobody knows until a filter is answered: then there is room for all. */
  private total(): number {
    const [shown, whole] = [this.shown(), this.whole()].map((answer) => answer?.reply.relationdataset.totalcount);
    return shown ?? Math.max(whole ?? 0, pageSize(this.mode()));
  }

  private narrow(change: Partial<TeamFilters>): Promise<void> {
    this.filters.update((filters) => ({ ...filters, ...change }));
    this.searchData.set(this.filters().search);
    this.show();
    return this.members.reload();
  }

  private async read(page: number, callSite?: CallSite): Promise<Page<TeamMemberRecord> | undefined> {
    const [mode, filters] = [this.mode(), this.filters()];
    const { operation, fields, quietOffline } = this.request(page);
    const reply = await copyFirst({
      // The copy stands in for the whole team until the server has told it, and never for a part of it.
      stored: () => (this.whole() || !isWhole(filters) ? undefined : this.stored(mode)),
      show: ({ value: reply, asOf }) => {
        this.whole.set({ reply, isCopy: true, asOf });
        this.show(this.whole());
      },
      ask: () => this.server.readRows(operation, fields, { reply: teamReply, callSite, quietOffline }),
      keep: (fresh) => (page === 0 && isWhole(filters) ? this.keep(mode, fresh) : undefined),
      isWanted: () => filters === this.filters() && !this.owner.destroyed,
    });
    if (!reply) return undefined;

    if (page === 0) this.shown.set({ reply, isCopy: false, asOf: new Date() });
    if (page === 0 && isWhole(filters)) this.whole.set(this.shown());
    if (!filters.isChosen) this.events.publish('getPendingData');
    const { totalcount, data } = reply.relationdataset;
    const hasPages = mode === 'admin' && !filters.search;
    // Without a total the list ends with a page that brings nothing new.
    return { rows: data, more: hasPages && (!totalcount || (page + 1) * pageSize(mode) < totalcount) };
  }

  private request(page: number) {
    const t1 = this.isOwn() ? undefined : this.empSK();
    return teamRequest({ ...this.filters(), mode: this.mode(), t1, page });
  }

  private async stored(mode: TeamMode): Promise<Copy<TeamReply> | undefined> {
    const table = tables[mode];
    return table && this.copies.read(table);
  }

  private async keep(mode: TeamMode, reply: TeamReply): Promise<void> {
    const table = tables[mode];
    if (!table || (table === 'myteam_admin' && reply.relationdataset.data.length === 0)) return;
    await this.copies.replace(table, reply);
  }

  private show(answer?: TeamAnswer): void {
    this.shown.set(answer);
    this.members.show(answer?.reply.relationdataset.data ?? [], answer?.asOf);
  }
}
