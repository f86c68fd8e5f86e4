import { inject, Service } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { listOf } from '@/providers/lists/list-of';
import { log } from '@/providers/log';
import { TenantServer } from '@/providers/servers/tenant-server';
import type { Menu, MenuItem } from '@/records/menu';

/** The menus that stand behind the entries of others. */
@Service()
export class SubMenus {
  private readonly server = inject(TenantServer);
  private readonly store = inject(KeyValueStore);

  /**
   * The menu behind the entry with the given key, which is stored under `copy`. Without a menu the user has been told
   * why, if the phone is online.
   */
  async refresh(
    copy: 'approvalmenu' | 'myofficemenu' | 'requestmenu' | undefined,
    syskey: number | undefined,
    callSite: number,
  ): Promise<MenuItem[] | undefined> {
    const asking = { callSite, quietOffline: true };
    const menu = await this.server.read<Menu>('servicemenu/getSubMenuList1', { syskey }, asking);
    if (!menu) return undefined;
    const entries = listOf(menu.menuList);
    const menuList = entries.length > 0 ? entries : await this.readOlder(syskey);
    if (copy && menuList?.length) await this.store.set(copy, { menuList });
    return menuList;
  }

  /** Some tenants' menus are known to an older operation only. */
  private async readOlder(syskey: number | undefined): Promise<MenuItem[] | undefined> {
    try {
      return listOf((await this.server.post<Menu>('serviceLogin/getSubMenuList', { syskey })).menuList);
    } catch (failure) {
      log.info('Sub-menu', failure);
      return undefined;
    }
  }
}
