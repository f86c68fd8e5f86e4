import { Component, inject, input, type OnInit, output, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { BusySpinner } from '@/components/frame/busy-spinner';
import { NoData } from '@/components/lists/no-data';
import { TileGrid } from '@/components/menus/tile-grid';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { SignOut } from '@/providers/session/sign-out';
import { SubMenus } from '@/providers/menus/sub-menus';
import { menu, type MenuItem } from '@/records/home/menu';
import { optional } from '@/records/reader';

/** The menu behind an entry, as the content of its screen: the stored copy first, then the server's. */
@Component({
  selector: 'app-sub-menu',
  imports: [BusySpinner, IonContent, NoData, TileGrid],
  template: `
    <ion-content>
      <app-busy-spinner [busy]="isLoading() && !tiles()" />
      @if (tiles()?.length) {
        <app-tile-grid [tiles]="tiles()!" [badges]="badges()" (itemTapped)="tap($event)" />
      } @else if (!isLoading()) {
        <app-no-data [failed]="!tiles()" [retry]="retry" />
      }
    </ion-content>
  `,
  styles: ':host { display: contents }',
})
export class SubMenu implements OnInit {
  private readonly menus = inject(SubMenus);
  private readonly signOut = inject(SignOut);
  private readonly store = inject(KeyValueStore);

  /** The key of the entry. */
  readonly syskey = input<number>();
  /** Where the copy is stored, if one is. */
  readonly copy = input<'myofficemenu' | 'requestmenu'>();
  /** The number of the request in the network-failure toast. */
  readonly callSite = input.required<number>();
  readonly badges = input<Record<string, readonly number[]>>({});
  /** True when a tap ends a session that no longer holds, whatever the tile opens. */
  readonly checksSession = input(true);
  /** Whether the older operation is asked when the menu has no entries. */
  readonly asksOlder = input(true);

  readonly itemTapped = output<MenuItem>();

  protected readonly isLoading = signal(true);
  protected readonly tiles = signal<MenuItem[] | undefined>(undefined);

  async ngOnInit() {
    const copy = this.copy();
    if (copy) this.tiles.set(optional(menu)(await this.store.get(copy))?.menuList);
    await this.load({ quietOffline: true });
  }

  protected readonly retry = () => this.load({ quietOffline: false });

  private async load({ quietOffline }: { quietOffline: boolean }) {
    this.isLoading.set(true);
    const asking = { callSite: this.callSite(), asksOlder: this.asksOlder(), quietOffline };
    const menuList = await this.menus.refresh(this.copy(), this.syskey(), asking);
    if (menuList?.length || !this.tiles()) this.tiles.set(menuList);
    this.isLoading.set(false);
  }

  protected tap(tile: MenuItem) {
    if (this.checksSession()) void this.signOut.checkWhenIdle();
    this.itemTapped.emit(tile);
  }
}
