import { Component, computed, inject, input, type OnInit, signal } from '@angular/core';
import { SubMenu } from '@/components/menus/sub-menu';
import { TitleBar } from '@/components/frame/title-bar';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { FeedbackCopies } from '@/providers/storage/feedback-copies';
import { texts } from '@/providers/texts/language';
import { log } from '@/providers/log';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import { Session } from '@/providers/session/session';
import { SubMenus } from '@/providers/menus/sub-menus';
import { requestCount } from '@/records/home/home';
import { menu, type MenuItem } from '@/records/home/menu';

/** "My Office": the requests, approvals and other office screens that the tenant offers. */
@Component({
  selector: 'page-home-paperless',
  imports: [SubMenu, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" />
    <app-sub-menu
      copy="myofficemenu"
      [syskey]="myofficesys()"
      [callSite]="130"
      [badges]="badges()"
      (itemTapped)="itemTapped($event)"
    />
  `,
})
export class HomePaperlessPage implements OnInit {
  private readonly feedback = inject(FeedbackCopies);
  private readonly menus = inject(SubMenus);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  /** The key of the menu entry that this screen stands behind. */
  readonly myofficesys = input<number>();

  protected readonly textData = texts({ title: ['My Office', 'ကျွန်ုပ်၏ရုံး'] });

  private readonly requestNoti = signal(0);
  private readonly approvalNoti = signal(0);
  protected readonly badges = computed(() => ({
    'md-checkbox-outline': [this.approvalNoti()],
    'ios-albums-outline': [this.requestNoti()],
  }));

  constructor() {
    onReopening(() => this.count(), { asksAtEntry: () => true });
  }

  ngOnInit() {
    void this.keepMenusBehind();
    void this.feedback.refresh(132, 131);
  }

  async ionViewWillEnter() {
    this.approvalNoti.set((await this.store.get('approvalNotiCount')) ?? 0);
    await this.count({ requests: 128, approvals: 129 });
  }

  /** Without the numbers of its requests, nobody is told that they have failed. */
  private async count(callSites?: { requests: number; approvals: number }) {
    await Promise.all([this.countRequests(callSites?.requests), this.countApprovals(callSites?.approvals)]);
  }

  protected async itemTapped({ t4, syskey }: MenuItem) {
    switch (t4) {
      case 'AppraiserPage':
        return this.navigation.push('AppraisalListPage', { data: 'HomePaperlessPage' });
      case 'FeedbacklistPage':
      case 'RequestdailylogPage':
      case 'ReservationListPage':
        return this.navigation.push(t4);
      case 'PayslipotpPage':
        return this.navigation.push(t4, { data: this.session.user()?.t1 });
      case 'PendingmainPage':
        return this.navigation.push(t4, { approvalsys: syskey });
      case 'RequestmainPage':
        return this.navigation.push(t4, { requestsys: syskey });
      case 'SurveyPage':
        return this.navigation.push(t4, { from: 'home' });
      default:
        log.info('Nothing behind the tile', t4);
    }
  }

  /** The request hub and the approval inbox begin with copies of their menus. */
  private async keepMenusBehind() {
    const tiles = menu(await this.store.get('myofficemenu')).menuList;
    const keep = (target: string, copy: 'requestmenu' | 'approvalmenu', callSite: number) => {
      const tile = tiles.find(({ t4 }) => t4 === target);
      return tile && this.menus.refresh(copy, tile.syskey, { callSite });
    };
    await Promise.all([keep('RequestmainPage', 'requestmenu', 134), keep('PendingmainPage', 'approvalmenu', 133)]);
  }

  private async countRequests(callSite?: number) {
    const counts = await this.menus.countRequests(requestCount, callSite);
    if (counts) this.requestNoti.set(counts.totalcount);
  }

  private async countApprovals(callSite?: number) {
    const reply = await this.menus.countApprovals(callSite);
    if (!reply) return;
    const count = reply.state ? reply.totalCount : 0;
    this.approvalNoti.set(count);
    await this.store.set('approvalNotiCount', count);
  }
}
