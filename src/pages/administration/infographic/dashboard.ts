import { DestroyRef, inject, Service, signal } from '@angular/core';
import { NetworkProvider } from '@/platform/network/network';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Global } from '@/providers/global';
import { SubMenus } from '@/providers/menus/sub-menus';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { organisationCheck, type UnitEntry, unitList } from '@/records/administration/dashboard';
import { destinationList } from '@/records/requests/travel';
import { ChartData } from './chart-data';
import { charts, chartsOf, type DashboardChart, fixedSet } from './charts';

export type UnitKey = UnitEntry['syskey'];

/** Which charts a dashboard has, and what they are narrowed to. */
@Service({ autoProvided: false })
export class Dashboard {
  private readonly data = inject(ChartData);
  private readonly global = inject(Global);
  private readonly menus = inject(SubMenus);
  private readonly network = inject(NetworkProvider);
  private readonly overlays = inject(Overlays);
  private readonly owner = inject(DestroyRef);
  private readonly server = inject(TenantServer);
  private readonly store = inject(KeyValueStore);

  /** True at a tenant of organisations; any other has branches. */
  readonly isOrgFlag = signal(false);
  /** The organisations to choose from: none for a user who has only their own. */
  readonly orgList = signal<UnitEntry[]>([]);
  readonly orgSyskey = signal<UnitKey | undefined>(undefined);
  readonly subDivList = signal<UnitEntry[]>([]);
  readonly divisionSyskey = signal<UnitKey>(0);
  readonly branches = signal<UnitEntry[]>([]);
  /** Blank while the charts cover all branches. */
  readonly branch = signal<UnitKey>('');

  /** The charts that are switched on. */
  readonly charts = signal<readonly DashboardChart[]>([]);
  /** How far it is known which those are. */
  readonly status = signal<'loading' | 'known' | 'failed'>('loading');

  /** Asks once more what was asked last. */
  retry: () => Promise<void> = () => this.open(this.dashboardKey);

  private dashboardKey = 0;
  private loads = 0;

  /** Loads everything, with the filters as they are at first. */
  async open(dashboardKey: number): Promise<void> {
    this.dashboardKey = dashboardKey;
    this.retry = () => this.open(dashboardKey);
    const isWanted = this.begin();
    const tenant = await this.server.readOrTell(
      'serviceEmployee/getemployeeInfo',
      {},
      { reply: organisationCheck, callSite: 391 },
    );
    if (!isWanted()) return;
    if (!tenant) return this.charts().length > 0 ? this.keep(isWanted) : this.fail();
    this.isOrgFlag.set(tenant.state);
    this.orgList.set(tenant.state && tenant.allorgAdmin ? tenant.orglist.datalist : []);
    this.branch.set('');
    if (tenant.state) return this.organizationChange(this.orgList().at(0)?.syskey);
    this.orgSyskey.set(undefined);
    this.divisionSyskey.set(0);
    await Promise.all([this.getBranches(isWanted), this.getDashboardConfigs(isWanted)]);
  }

  /** Goes over to the first sub-division of an organisation, and reads anew which charts there are. */
  async organizationChange(orgSK: UnitKey | undefined): Promise<void> {
    this.retry = () => this.organizationChange(orgSK);
    const isWanted = this.begin();
    if (await this.getSubDivisionList(orgSK, isWanted)) await this.getDashboardConfigs(isWanted);
  }

  /**
   * Goes over to the first sub-division of an organisation, if it has one, with the charts that are known. No control
   * offers this at present.
   */
  async getchangeDivision(orgSK: UnitKey): Promise<void> {
    if (!(await this.getSubDivisionList(orgSK, this.begin()))) return;
    this.status.set('known');
    if (this.subDivList().length > 0) this.DivisionChange(this.divisionSyskey());
  }

  DivisionChange(subdivSK: UnitKey): void {
    this.divisionSyskey.set(subdivSK);
    const narrowed = this.charts().filter(({ byOrganisation }) => byOrganisation);
    this.data.request(narrowed, () => this.organisation());
  }

  branchChange(branchsyskey: UnitKey): void {
    this.branch.set(branchsyskey);
    const narrowed = charts.filter(({ byBranch }) => byBranch);
    this.data.request(narrowed, () => (branchsyskey === '' ? {} : { branchsyskey }));
  }

  /** Begins a load, and answers what tells whether it is still the latest of an open dashboard. */
  private begin(): () => boolean {
    const load = ++this.loads;
    this.status.set('loading');
    return () => load === this.loads && !this.owner.destroyed;
  }

  /** Without the server, the charts that are there still answer the filters that show. Those switched off go. */
  private async keep(isWanted: () => boolean): Promise<void> {
    const stored = await this.store.get('dashboardConfig');
    if (!isWanted()) return;
    const isOff = ({ title }: DashboardChart) => stored?.some(({ t1, toggle }) => t1 === title && !toggle);
    this.charts.update((charts) => charts.filter((chart) => !isOff(chart)));
    this.status.set('known');
  }

  /** No figures stay under a filter that they may not belong to. */
  private fail(): void {
    this.charts.set([]);
    this.status.set('failed');
  }

  /** False when the load ends here. */
  private async getSubDivisionList(orgSK: UnitKey | undefined, isWanted: () => boolean): Promise<boolean> {
    this.orgSyskey.set(orgSK);
    this.subDivList.set([]);
    this.divisionSyskey.set(0);
    const reply = await this.server.readOrTell(
      'serviceEmployee/getsubdivlist',
      { orgSK },
      { reply: unitList, callSite: 392 },
    );
    if (!isWanted()) return false;
    if (!reply) {
      this.fail();
      return false;
    }
    this.subDivList.set(reply.datalist);
    this.divisionSyskey.set(reply.datalist.at(0)?.syskey ?? 0);
    return true;
  }

  /** A tenant has one list for its branches and for where people travel. */
  private async getBranches(isWanted: () => boolean): Promise<void> {
    const reply = await this.server.readOrTell(
      'serviceTravel/getSetupList',
      { t1: destinationList },
      { reply: unitList, callSite: 136 },
    );
    if (reply && isWanted()) this.branches.set(reply.datalist);
  }

  /** Takes the charts of the server's menu, each with the switch that the user has left it with, and asks for them. */
  private async getDashboardConfigs(isWanted: () => boolean): Promise<void> {
    const asking = { callSite: 391, asksOlder: false, mayBeMissing: true };
    const menuList = await this.menus.refresh(undefined, this.dashboardKey, asking);
    const stored = await this.store.get('dashboardConfig');
    if (!isWanted()) return;
    if (!menuList) return this.fail();
    if (menuList.length === 0) return this.show(fixedSet, () => ({}));

    const entries = menuList.map(
      (item) => stored?.find(({ syskey }) => syskey === item.syskey) ?? { ...item, toggle: true },
    );
    void this.store.set('dashboardConfig', entries);
    const switchedOn = chartsOf(entries.filter(({ toggle }) => toggle).map(({ t1 }) => t1));
    const offered = switchedOn.filter(({ byOrganisation }) => byOrganisation || !this.isOrgFlag());
    return this.show(offered, (chart) => this.fieldsOf(chart));
  }

  private async show(charts: readonly DashboardChart[], fieldsOf: (chart: DashboardChart) => object): Promise<void> {
    if (!this.network.checkNetwork()) {
      this.fail();
      return this.overlays.toast('Please check internet connection!');
    }
    this.charts.set(charts);
    this.status.set('known');
    // The user may have picked a branch while the list of charts was on its way.
    const branchsyskey = this.branch();
    this.data.request(charts, (chart) => (chart.byBranch && branchsyskey !== '' ? { branchsyskey } : fieldsOf(chart)));
  }

  private fieldsOf({ carries }: DashboardChart): object {
    if (this.isOrgFlag() || carries === 'organisation') return this.organisation();
    return carries === 'projectTenant' ? { domain: this.global.projectStatusTenant } : {};
  }

  private organisation(): object {
    return { orgSK: this.orgSyskey(), subdivSK: this.divisionSyskey() };
  }
}
