import { Component, inject, input, signal } from '@angular/core';
import { SubMenu } from '@/components/menus/sub-menu';
import { TitleBar } from '@/components/frame/title-bar';
import { texts } from '@/providers/texts/language';
import { log } from '@/providers/log';
import { Navigation } from '@/providers/screens/navigation';
import { TenantServer } from '@/providers/servers/tenant-server';
import type { MenuItem } from '@/records/home/menu';
import { number, optional, record } from '@/records/reader';

/** The lists of requests that their target keys name. */
const lists = [
  'GenerallistPage',
  'RequestclaimPage',
  'RequestearlyoutPage',
  'RequestlatearrivalPage',
  'RequestleavePage',
  'RequestovertimePage',
  'RequestTrainingPage',
  'RequestTravelPage',
] as const;

/** The fields of the reply that count a kind's requests, by the icon of its tile. */
const counted: Record<string, string[]> = {
  'md-calendar': ['leave'],
  'md-cash': ['claim'],
  'md-alarm': ['overtime'],
  'ios-cog': ['general'],
  'ios-plane-outline': ['travel'],
  'ios-bookmarks': ['training'],
  'md-walk': ['earlyout'],
  'ios-walk-outline': ['late'],
  'ios-remove-circle-outline': ['unregister', 'inclomplete'],
};

const countsReply = record(
  Object.fromEntries(
    Object.values(counted)
      .flat()
      .map((field) => [field, optional(number)]),
  ),
);

/** Every kind of request that the tenant offers, with what waits of each. */
@Component({
  selector: 'page-requestmain',
  imports: [SubMenu, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" />
    <app-sub-menu
      copy="requestmenu"
      [syskey]="requestsys()"
      [callSite]="309"
      [asksOlder]="false"
      [badges]="badges()"
      (itemTapped)="itemTapped($event)"
    />
  `,
})
export class RequestmainPage {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);

  /** The key of the menu entry whose sub-menu this is. */
  readonly requestsys = input(0);

  protected readonly textData = texts({ title: ['Requests', 'တောင်းဆိုခြင်း'] });
  protected readonly badges = signal<Record<string, number[]>>({});

  private entries = 0;

  async ionViewWillEnter() {
    const entry = ++this.entries;
    const counts = await this.server.read(
      'serviceRegistrationAPI/getRequestNotiCountByEmpSK',
      {},
      { reply: countsReply, callSite: 308, quietOffline: true },
    );
    if (!counts || entry !== this.entries) return;
    // A sum that lacks one of its counts is not known.
    const sum = (fields: string[]) => fields.reduce((total, field) => total + (counts[field] ?? NaN), 0) || 0;
    this.badges.set(Object.fromEntries(Object.entries(counted).map(([icon, fields]) => [icon, [sum(fields)]])));
  }

  protected async itemTapped({ t4 }: MenuItem) {
    const list = t4 === 'IncomAndUnregTabPage' ? 'UnregAndIncompListPage' : lists.find((name) => name === t4);
    if (list) await this.navigation.push(list);
    else log.info('Nothing behind the tile', t4);
  }
}
