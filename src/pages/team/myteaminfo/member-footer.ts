import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { ActionFooter, type FooterAction } from '@/components/menus/action-footer';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { SubMenus } from '@/providers/menus/sub-menus';
import { Navigation } from '@/providers/screens/navigation';
import { Language } from '@/providers/texts/language';
import { menu, type MenuItem } from '@/records/home/menu';
import type { Member } from './member-links';

/** How many entries stand in the first row; "More" leads to the others, and back. */
const firstRow = 5;

/** The tenant's menu at the foot of a member's details: their team, leave, assets and appraisals. */
@Component({
  selector: 'app-member-footer',
  imports: [ActionFooter],
  template: '<app-action-footer [rows]="rows()" />',
  styles: ':host { display: contents }',
})
export class MemberFooter {
  private readonly language = inject(Language);
  private readonly navigation = inject(Navigation);
  private readonly store = inject(KeyValueStore);
  private readonly subMenus = inject(SubMenus);

  readonly member = input.required<Member>();
  /** The name of the person at the head of the team screen. */
  readonly username = input<string>();

  private readonly menu = signal<readonly MenuItem[]>([]);
  private readonly showsMore = linkedSignal({ source: this.menu, computation: () => false });

  protected readonly rows = computed(() => {
    const menu = this.menu();
    const hasTeam = this.member().relationdataset.data.length > 0;
    if (menu.length < (hasTeam ? 2 : 3)) return [];
    const entries = this.showsMore() ? menu.slice(firstRow) : menu.slice(0, firstRow);
    const actions = entries
      .filter(({ t1 }) => hasTeam || t1 !== 'Team')
      .map((entry): FooterAction => ({
        label: this.language.label(entry),
        run: () => undefined,
        ...this.actionOf(entry),
      }));
    const more = { label: this.language.text(['More', 'ပို၍']), run: () => this.morefunc() };
    return [menu.length > firstRow ? [...actions, more] : actions];
  });

  constructor() {
    void this.getMyTeamMenu();
  }

  private async getMyTeamMenu(): Promise<void> {
    this.menu.set(menu(await this.store.get('myteammenu')).menuList);
    const asking = { asksOlder: false, mayBeMissing: true, callSite: 187, quietOffline: false };
    const menuList = await this.subMenus.refresh('myteammenu', await this.store.get('myteamsys'), asking);
    if (menuList?.length) this.menu.set(menuList);
  }

  private morefunc(): void {
    this.showsMore.update((shows) => !shows);
  }

  /** An entry is known by its English label. */
  private actionOf({ t1, t3 }: MenuItem): Partial<FooterAction> {
    const [data, username] = [this.member(), this.username()];
    const { empSK: empsk, t2: othername } = data;
    switch (t1) {
      case 'Team':
        return { icon: t3, run: () => this.navigation.push('MyteamorgPage', { data, team: 'myteaminfo' }) };
      case 'Leave': {
        const whose = username === othername ? {} : { othername };
        return {
          icon: t3,
          run: () => this.navigation.push('LeavesummaryPage', { data, frompage: 'myteaminfo', ...whose }),
        };
      }
      case 'Daily':
        return { picture: t3, current: true };
      case 'Assets':
        return {
          picture: t3,
          run: () => this.navigation.push('AssetAssignmentModifyPage', { dataorg: data, empsk }),
        };
      case 'Appraisal':
        return {
          icon: 'ribbon-outline',
          run: () => this.navigation.push('AppraisalListPage', { data, empsk, checkorg: 'org', othername, username }),
        };
      default:
        return {};
    }
  }
}
