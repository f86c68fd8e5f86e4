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
import type { MenuItem } from '@/records/menu';

/** The setups, which their target keys name. */
const setups = [
  'ConfigurationsetupPage',
  'CreatejobListPage',
  'HolidaysetuplistPage',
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
    const setup = setups.find((name) => name === t4);
    const screen = this.screenOf(t4);
    if (n5 !== 0) await this.overlays.alert({ title: 'Not available for this menu.' }, ['OK']);
    else if (setup) await this.navigation.push(setup);
    else if (t4 === 'SurveyResultPage') await this.navigation.push('SurveyPage', { from: 'admin' });
    else if (screen) await this.navigation.pushByName(...screen);
    else log.info('Nothing behind the tile', t4);
  }

  /** The screen behind a target key, with its parameters. */
  private screenOf(target: string): [name: string, params?: object] | undefined {
    switch (target) {
      case 'MyteamorgPage':
        return [target, { team: 'admin' }];
      case 'CheckSummary':
        return ['CheckSummaryPage'];
      case 'CheckinQrFixPage':
        return ['ScanQrPage'];
      case 'EmotionGraphPage':
      case 'LocationlistPage':
      case 'LoginUserPage':
        return [target];
      default:
        return undefined;
    }
  }
}
