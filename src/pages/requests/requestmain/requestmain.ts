import { Component, computed, inject, input, signal } from '@angular/core';
import { SubMenu } from '@/components/menus/sub-menu';
import { TitleBar } from '@/components/frame/title-bar';
import { texts } from '@/providers/texts/language';
import { log } from '@/providers/log';
import { SubMenus } from '@/providers/menus/sub-menus';
import { Navigation } from '@/providers/screens/navigation';
import { onReopening } from '@/providers/screens/reopening';
import type { MenuItem } from '@/records/home/menu';
import { number, optional, record } from '@/records/reader';

/**
 * The kinds of requests: the list that a kind's tile opens, the tile's icon, and the fields of the reply that count what
 * waits, of each type where the list has types. A tile names its list as its target, or by a `key` of its own.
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
    counts: ['inclomplete', 'unregister'],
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

  /** What waits, by the fields of the reply. */
  private readonly counts = signal<Record<string, number | undefined>>({});
  protected readonly badges = computed(() =>
    Object.fromEntries(
      // A sum that lacks one of its counts is not known.
      kinds.map(({ icon, counts }) => [
        icon,
        [counts.reduce((sum, field) => sum + (this.counts()[field] ?? NaN), 0) || 0],
      ]),
    ),
  );

  private entries = 0;

  constructor() {
    onReopening(() => this.count(), { asksAtEntry: () => true });
  }

  ionViewWillEnter() {
    return this.count(308);
  }

  /** Without the number of its request, nobody is told that it has failed. */
  private async count(callSite?: number) {
    const entry = ++this.entries;
    const counts = await this.menus.countRequests(countsReply, callSite);
    if (counts && entry === this.entries) this.counts.set(counts);
  }

  protected async itemTapped({ t4 }: MenuItem) {
    const kind = kinds.find((kind) => t4 === ('key' in kind ? kind.key : kind.list));
    if (!kind) return log.info('Nothing behind the tile', t4);
    // What the tile has counted is to be seen: the list begins with the first type of which something waits.
    const type = kind.counts.findIndex((field) => this.counts()[field]);
    await this.navigation.push(kind.list, type > 0 ? { type } : {});
  }
}
