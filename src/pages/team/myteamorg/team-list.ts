import { computed, DestroyRef, inject, Service, signal } from '@angular/core';
import { pageSize, type TeamMode } from '@/pages/team/team-mode';
import { Events } from '@/providers/events';
import { copyFirst } from '@/providers/lists/copy-first';
import { type Page, PagedList } from '@/providers/lists/paged-list';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { TeamCopies, type TeamCopy } from '@/providers/team/team-copies';
import { type TeamMemberRecord, type TeamReply, teamReply } from '@/records/attendance/team';
import { isWhole, noFilters, type TeamFilters, teamRequest } from './team-request';

const tables: Partial<Record<TeamMode, TeamCopy>> = { home: 'myteam_home', admin: 'myteam_admin' };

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

  /** The person whose team it is. */
  readonly head = signal<TeamReply | undefined>(undefined);
  readonly members = new PagedList((page) => this.read(page));
  /** Those whom the user has added to their own team. */
  readonly colleagues = signal<TeamMemberRecord[]>([]);
  /** True while the rows are the stored ones: they tell nothing of today. */
  readonly offonData = signal(false);

  private total = 0;
  /** True while the rows that show are an answer of the server without filters. */
  private showsWhole = false;

  /** Shows the user's team, or that of another. */
  async open(mode: TeamMode, empSK = this.user?.empSK ?? 0): Promise<void> {
    if (empSK !== this.empSK()) this.forget();
    this.mode.set(mode);
    this.empSK.set(empSK);
    await this.refreshData();
  }

  /** Asks again without filters; only the order stays. */
  readonly refreshData = (): Promise<void> => {
    this.searchData.set('');
    this.filters.update(({ sortingSK }) => ({ ...noFilters, sortingSK }));
    return this.members.reload();
  };

  search(): Promise<void> {
    return this.narrow({ search: this.searchData() });
  }

  choose(choice: Partial<Pick<TeamFilters, 'checkIn' | 'locatinTypeSK' | 'sortingSK'>>): Promise<void> {
    return this.narrow({ ...choice, search: '', isChosen: true });
  }

  directRPOnOff(directRO: boolean): Promise<void> {
    return this.narrow({ directRO, search: '', isChosen: this.filters().checkIn !== 'All' });
  }

  private narrow(change: Partial<TeamFilters>): Promise<void> {
    if (!change.search) this.total = 0;
    this.filters.update((filters) => ({ ...filters, ...change }));
    this.searchData.set(this.filters().search);
    this.showInstead([]);
    return this.members.reload();
  }

  private async read(page: number): Promise<Page<TeamMemberRecord> | undefined> {
    const [mode, filters] = [this.mode(), this.filters()];
    const t1 = this.isOwn() ? undefined : this.empSK();
    const { operation, fields, ...asking } = teamRequest({ ...filters, mode, t1, page, total: this.total });
    const reply = await copyFirst({
      // The copy stands in for the whole team until the server has told it, and never for a part of it.
      stored: () => (page > 0 || this.showsWhole || !isWhole(filters) ? undefined : this.stored(mode)),
      show: (copy) => this.showCopy(copy),
      ask: () => this.server.readRows(operation, fields, { ...asking, reply: teamReply }),
      keep: (fresh) => (page === 0 && isWhole(filters) ? this.keep(mode, fresh) : undefined),
      isWanted: () => filters === this.filters() && !this.owner.destroyed,
    });
    if (!reply) return undefined;

    const { totalcount, data, teamlist } = reply.relationdataset;
    this.head.set(reply);
    this.offonData.set(false);
    this.colleagues.set(totalcount > 0 && mode === 'home' ? teamlist : []);
    this.showsWhole = isWhole(filters);
    if (!filters.search) this.total = totalcount;
    if (!filters.isChosen) this.events.publish('getPendingData');
    const hasPages = mode === 'admin' && !filters.search && data.length > 0;
    return { rows: totalcount > 0 ? data : [], more: hasPages && (page + 1) * pageSize(mode) < totalcount };
  }

  private async stored(mode: TeamMode): Promise<TeamReply | undefined> {
    const table = tables[mode];
    return table && this.copies.read(table);
  }

  private async keep(mode: TeamMode, reply: TeamReply): Promise<void> {
    const table = tables[mode];
    if (!table || (table === 'myteam_admin' && reply.relationdataset.totalcount === 0)) return;
    await this.copies.replace(table, reply);
  }

  private showCopy(copy: TeamReply): void {
    this.showInstead(copy.relationdataset.data);
    this.head.set(copy);
    this.offonData.set(true);
    this.total = copy.relationdataset.totalcount;
  }

  private showInstead(rows: TeamMemberRecord[]): void {
    this.members.show(rows);
    this.colleagues.set([]);
    this.showsWhole = false;
  }

  private forget(): void {
    this.head.set(undefined);
    this.showInstead([]);
  }
}
