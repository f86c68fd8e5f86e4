import { Component, inject, input } from '@angular/core';
import { SubMenu } from '@/components/menus/sub-menu';
import { TitleBar } from '@/components/frame/title-bar';
import { Events } from '@/providers/events';
import { texts } from '@/providers/texts/language';
import { log } from '@/providers/log';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { TenantConfig } from '@/providers/servers/tenant-config';
import { TeamCopies } from '@/providers/team/team-copies';
import type { MenuItem } from '@/records/home/menu';

/** The tools that their target keys name, and that take no parameters. */
const tools = [
  'ConfigurationsetupPage',
  'CreatejobListPage',
  'EmotionGraphPage',
  'HolidaysetuplistPage',
  'LocationlistPage',
  'LoginUserPage',
  'RosetuplistPage',
  'SchedulelistPage',
  'WorkingHoursPage',
] as const;

/** The tools that the tenant offers its administrators. */
@Component({
  selector: 'page-admin',
  imports: [SubMenu, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" />
    <app-sub-menu [syskey]="adsyskey()" [callSite]="16" [checksSession]="false" (itemTapped)="itemTapped($event)" />
  `,
})
export class AdminPage {
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly teams = inject(TeamCopies);

  /** The key of the menu entry whose sub-menu this is. */
  readonly adsyskey = input(0);

  protected readonly textData = texts({ title: ['Admin', 'စီမံခန့်ခွဲမှု'] });

  constructor() {
    const config = inject(TenantConfig);
    void config.refreshCopy();
    inject(Events).on('configList', () => void config.refreshCopy());
  }

  ionViewWillEnter() {
    void this.teams.getALLEmpDetailList();
  }

  protected async itemTapped({ t4, n5 }: MenuItem) {
    if (n5 === 0) await this.open(t4);
    else await this.overlays.alert({ title: 'Not available for this menu.' }, ['OK']);
  }

  /** Opens the screen behind a target key. */
  private async open(target: string) {
    const tool = tools.find((name) => name === target);
    if (tool) return this.navigation.push(tool);
    switch (target) {
      case 'CheckinQrFixPage':
        return this.navigation.push('ScanQrPage');
      case 'CheckSummary':
        return this.navigation.push('CheckSummaryPage');
      case 'MyteamorgPage':
        return this.navigation.push(target, { team: 'admin' });
      case 'SurveyResultPage':
        return this.navigation.push('SurveyPage', { from: 'admin' });
      default:
        log.info('Nothing behind the tile', target);
    }
  }
}
