import { Component, computed, inject, input, type OnInit, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { TileGrid } from '@/components/tile-grid';
import { TitleBar } from '@/components/title-bar';
import { KeyValueStore } from '@/platform/key-value-store';
import { texts } from '@/providers/language';
import { Navigation } from '@/providers/navigation';
import { SignOut } from '@/providers/sign-out';
import { TenantServer } from '@/providers/tenant-server';
import type { MenuItem } from '@/records/menu';

/** How many of the user's requests wait, by kind; a kind may be missing. */
type RequestCounts = Partial<
  Record<
    | 'leave'
    | 'claim'
    | 'overtime'
    | 'general'
    | 'travel'
    | 'training'
    | 'earlyout'
    | 'late'
    | 'unregister'
    | 'inclomplete',
    number
  >
>;

/** Every kind of request that the tenant offers, with what waits of each. */
@Component({
  selector: 'page-requestmain',
  imports: [IonContent, TileGrid, TitleBar],
  template: `
    <app-title-bar [text]="textData().title" />
    <ion-content>
      <app-tile-grid [tiles]="tiles()" [badges]="badges()" (itemTapped)="itemTapped($event)" />
    </ion-content>
  `,
})
export class RequestmainPage implements OnInit {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly signOut = inject(SignOut);
  private readonly store = inject(KeyValueStore);

  /** The key of the menu entry whose sub-menu this is. */
  readonly requestsys = input(0);

  protected readonly textData = texts({ title: ['Requests', 'တောင်းဆိုခြင်း'] });
  protected readonly tiles = signal<MenuItem[]>([]);

  private readonly counts = signal<RequestCounts>({});
  /** The counts by the icons of their tiles. */
  protected readonly badges = computed(() => {
    const { leave, claim, overtime, general, travel, training, earlyout, late, unregister, inclomplete } =
      this.counts();
    return {
      'md-calendar': [leave ?? 0],
      'md-cash': [claim ?? 0],
      'md-alarm': [overtime ?? 0],
      'ios-cog': [general ?? 0],
      'ios-plane-outline': [travel ?? 0],
      'ios-bookmarks': [training ?? 0],
      'md-walk': [earlyout ?? 0],
      'ios-walk-outline': [late ?? 0],
      'ios-remove-circle-outline': [(unregister ?? 0) + (inclomplete ?? 0)],
    };
  });

  async ngOnInit() {
    this.tiles.set((await this.store.get('requestmenu'))?.menuList ?? []);
    const menu = await this.server.read<{ menuList?: MenuItem[] }>(
      'servicemenu/getSubMenuList1',
      { syskey: this.requestsys() },
      { callSite: 309, quietOffline: this.tiles().length > 0 },
    );
    if (!menu?.menuList?.length) return;
    this.tiles.set(menu.menuList);
    await this.store.set('requestmenu', { menuList: menu.menuList });
  }

  async ionViewWillEnter() {
    const counts = await this.server.read<RequestCounts>(
      'serviceRegistrationAPI/getRequestNotiCountByEmpSK',
      {},
      { callSite: 308, quietOffline: true },
    );
    if (counts) this.counts.set(counts);
  }

  protected async itemTapped({ t4 }: MenuItem) {
    void this.signOut.checktologout();
    await this.navigation.pushByName(t4 === 'IncomAndUnregTabPage' ? 'UnregAndIncompListPage' : t4);
  }
}
