import { Component, computed, inject, signal } from '@angular/core';
import { ChoiceList } from '@/components/forms/choice-list';
import { TitleBar } from '@/components/frame/title-bar';
import { categories, timeIn, timeOut } from '@/pages/summaries/categories';
import { CountBoard, type TileGroup } from '@/pages/summaries/count-board';
import { counted, serverDay, summaryRows } from '@/pages/summaries/summary-rows';
import { rowsIn, serverList } from '@/providers/lists/server-list';
import { resource } from '@/providers/resource';
import { Navigation } from '@/providers/screens/navigation';
import { TenantConfig } from '@/providers/servers/tenant-config';
import { texts } from '@/providers/texts/language';
import { configValue } from '@/records/administration/config-list';
import { type CheckSummaryCounts, checkSummaryCounts } from '@/records/attendance/summaries';
import { number, record, text } from '@/records/reader';

const all = { name: 'All', data: 0 };

/** Today's attendance in counts, for an administrator: of the whole tenant, or of one organisation. */
@Component({
  selector: 'page-check-summary',
  imports: [ChoiceList, CountBoard, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" />
    <div class="filters">
      <app-choice-list
        [label]="textData().organisation"
        [entries]="orgType()"
        [(value)]="orgSys"
        [source]="organisations"
      />
    </div>
    <app-count-board
      [counts]="answer"
      [day]="day()"
      [total]="counts().m_totalEmpCount"
      [groups]="groups()"
      [doRefresh]="doRefresh"
    />
  `,
})
export class CheckSummaryPage {
  private readonly config = inject(TenantConfig);
  private readonly navigation = inject(Navigation);

  protected readonly textData = texts({
    title: ['Check In Summary', 'တက်ရောက်မှု အကျဉ်းချုပ်'],
    organisation: ['Organisation', 'အဖွဲ့အစည်း'],
  });

  private readonly configList = resource({ loader: () => this.config.read({ callSite: 54 }) });
  private readonly serverDay = serverDay(55);

  protected readonly organisations = serverList(() => ({
    operation: 'serviceSummary/getOrgType',
    reply: rowsIn('datalist', record({ syskey: number, t2: text })),
    callSite: 57,
  }));
  protected readonly orgType = computed(() => [
    all,
    ...this.organisations.rows().map(({ syskey, t2 }) => ({ name: t2, data: syskey })),
  ]);
  protected readonly orgSys = signal(all.data);

  protected readonly answer = summaryRows(() => {
    const syskey = this.orgSys();
    return {
      operation: 'serviceAdmin/getATTRecordList',
      fields: () => ({ syskey }),
      reply: counted(checkSummaryCounts),
      rows: (counts) => [counts],
      callSite: 56,
      storeKey: syskey === all.data ? 'checksummaryNS' : undefined,
      day: this.serverDay,
    };
  });
  protected readonly counts = computed((): CheckSummaryCounts => this.answer.rows()[0] ?? {});
  protected readonly day = computed(() => this.counts().day || this.serverDay.value());

  protected readonly groups = computed((): TileGroup[] => {
    const tiles = categories.map((category) => ({
      ...category,
      count: this.counts()[category.admin.count],
      open: () => this.openList(category.paramNo),
    }));
    return [{ tiles }, ...this.nightShift()];
  });

  /** A pull goes back to all organisations. */
  protected readonly doRefresh = async () => {
    this.serverDay.reload();
    if (this.organisations.failed()) this.organisations.reload();
    if (this.orgSys() === all.data) await this.answer.reload();
    else this.orgSys.set(all.data);
  };

  /** Shows when somebody works at night, unless the tenant has one policy for everybody. */
  private nightShift(): TileGroup[] {
    const { timeinnightcount, timeoutnightcount } = this.counts();
    const tiles = [
      { label: timeIn, colour: '#795548', count: timeinnightcount },
      { label: timeOut, colour: '#3e2723', count: timeoutnightcount },
    ];
    const isGlobal = configValue(this.configList.value() ?? [], 'checkin') === 'global';
    return !isGlobal && tiles.some(({ count }) => Number(count))
      ? [{ heading: ['For Night Shift', 'ညဆိုင်းအတွက်'], tiles }]
      : [];
  }

  private openList(paramNo: number): Promise<void> {
    const orgsys = this.orgSys();
    const orgname = this.orgType().find(({ data }) => data === orgsys)?.name;
    const paramObjpass = { fromdate: this.day() || undefined };
    return this.navigation.push('SummaryDetailPage', { paramNo, paramObjpass, orgsys, orgname });
  }
}
