import { Component, inject, input, signal } from '@angular/core';
import { SubMenu } from '@/components/menus/sub-menu';
import { TitleBar } from '@/components/frame/title-bar';
import { texts } from '@/providers/texts/language';
import { log } from '@/providers/log';
import { SubMenus } from '@/providers/menus/sub-menus';
import { Navigation } from '@/providers/screens/navigation';
import type { MenuItem } from '@/records/home/menu';
import { number, optional, record } from '@/records/reader';

/**
 * The kinds of requests: the list that a kind's tile opens, the tile's icon, and the fields of the reply that count what
 * waits. A tile names its list as its target, or by a `key` of its own.
 */
const kinds = [
  { list: 'GenerallistPage', icon: 'ios-cog', counts: ['general'] },
  { list: 'RequestclaimPage', icon: 'md-cash', counts: ['claim'] },
  { list: 'RequestearlyoutPage', icon: 'md-walk', counts: ['earlyout'] },
  { list: 'RequestlatearrivalPage', icon: 'ios-walk-outline', counts: ['late'] },
  { list: 'RequestleavePage', icon: 'md-calendar', counts: ['leave'] },
  { list: 'RequestovertimePage', icon: 'md-alarm', counts: ['overtime'] },
  { list: 'RequestTrainingPage', icon: 'ios-bookmarks', counts: ['training'] },
  { list: 'RequestTravelPage', icon: 'ios-plane-outline', counts: ['travel'] },
  {
    list: 'UnregAndIncompListPage',
    key: 'IncomAndUnregTabPage',
    icon: 'ios-remove-circle-outline',
    counts: ['unregister', 'inclomplete'],
  },
] as const;

const countsReply = record(
  Object.fromEntries(kinds.flatMap(({ counts }) => counts.map((field) => [field, optional(number)]))),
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
  private readonly menus = inject(SubMenus);
  private readonly navigation = inject(Navigation);

  /** The key of the menu entry whose sub-menu this is. */
  readonly requestsys = input(0);

  protected readonly textData = texts({ title: ['Requests', 'တောင်းဆိုခြင်း'] });
  protected readonly badges = signal<Record<string, number[]>>({});

  private entries = 0;

  async ionViewWillEnter() {
    const entry = ++this.entries;
    const counts = await this.menus.countRequests(countsReply, 308);
    if (!counts || entry !== this.entries) return;
    // A sum that lacks one of its counts is not known.
    const sum = (fields: readonly string[]) => fields.reduce((total, field) => total + (counts[field] ?? NaN), 0) || 0;
    this.badges.set(Object.fromEntries(kinds.map(({ icon, counts: fields }) => [icon, [sum(fields)]])));
  }

  protected async itemTapped({ t4 }: MenuItem) {
    const kind = kinds.find((kind) => t4 === ('key' in kind ? kind.key : kind.list));
    if (kind) await this.navigation.push(kind.list);
    else log.info('Nothing behind the tile', t4);
  }
}
