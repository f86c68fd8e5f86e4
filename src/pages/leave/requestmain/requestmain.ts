import { Component, inject, input, type OnInit, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { BusySpinner } from '@/components/busy-spinner';
import { NoData } from '@/components/no-data';
import { TileGrid } from '@/components/tile-grid';
import { TitleBar } from '@/components/title-bar';
import { KeyValueStore } from '@/platform/key-value-store';
import { texts } from '@/providers/language';
import { Navigation } from '@/providers/navigation';
import { SignOut } from '@/providers/sign-out';
import { SubMenus } from '@/providers/sub-menus';
import { TenantServer } from '@/providers/tenant-server';
import type { MenuItem } from '@/records/menu';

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

/** Every kind of request that the tenant offers, with what waits of each. */
@Component({
  selector: 'page-requestmain',
  imports: [BusySpinner, IonContent, NoData, TileGrid, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" />
    <ion-content>
      <app-busy-spinner [busy]="isLoading() && !tiles()" />
      <app-tile-grid [tiles]="tiles() ?? []" [badges]="badges()" (itemTapped)="itemTapped($event)" />
      @if (!isLoading() && !tiles()?.length) {
        <app-no-data [text]="textData().none" [failed]="!tiles()" />
      }
    </ion-content>
  `,
})
export class RequestmainPage implements OnInit {
  private readonly menus = inject(SubMenus);
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly signOut = inject(SignOut);
  private readonly store = inject(KeyValueStore);

  /** The key of the menu entry whose sub-menu this is. */
  readonly requestsys = input(0);

  protected readonly textData = texts({
    title: ['Requests', 'တောင်းဆိုခြင်း'],
    none: ['No result found', 'ဒေတာမရှိပါ'],
  });
  protected readonly isLoading = signal(true);
  protected readonly tiles = signal<MenuItem[] | undefined>(undefined);

  protected readonly badges = signal<Record<string, number[]>>({});

  async ngOnInit() {
    const stored = (await this.store.get('requestmenu'))?.menuList;
    this.tiles.set(stored);
    const menuList = await this.menus.read(this.requestsys(), 309);
    this.tiles.set(menuList?.length ? menuList : (stored ?? menuList));
    this.isLoading.set(false);
    if (menuList?.length) await this.store.set('requestmenu', { menuList });
  }

  async ionViewWillEnter() {
    const counts = await this.server.read<Record<string, number>>(
      'serviceRegistrationAPI/getRequestNotiCountByEmpSK',
      {},
      { callSite: 308, quietOffline: true },
    );
    if (!counts) return;
    const sum = (fields: string[]) => fields.reduce((total, field) => total + counts[field], 0);
    this.badges.set(Object.fromEntries(Object.entries(counted).map(([icon, fields]) => [icon, [sum(fields)]])));
  }

  protected async itemTapped({ t4 }: MenuItem) {
    void this.signOut.checktologout();
    await this.navigation.pushByName(t4 === 'IncomAndUnregTabPage' ? 'UnregAndIncompListPage' : t4);
  }
}
