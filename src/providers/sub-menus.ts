import { inject, Service } from '@angular/core';
import { log } from '@/providers/log';
import { TenantServer } from '@/providers/tenant-server';
import type { Menu, MenuItem } from '@/records/menu';

/** The menus that stand behind the entries of others. */
@Service()
export class SubMenus {
  private readonly server = inject(TenantServer);

  /** The menu behind the entry with the given key. Without one the user has been told why, if the phone is online. */
  async read(syskey: number | undefined, callSite: number): Promise<MenuItem[] | undefined> {
    const menu = await this.server.read<Menu>(
      'servicemenu/getSubMenuList1',
      { syskey },
      { callSite, quietOffline: true },
    );
    return !menu || menu.menuList?.length ? menu?.menuList : this.readOlder(syskey);
  }

  /** Some tenants' menus are known to an older operation only. */
  private async readOlder(syskey: number | undefined): Promise<MenuItem[] | undefined> {
    try {
      return (await this.server.post<Menu>('serviceLogin/getSubMenuList', { syskey })).menuList;
    } catch (failure) {
      log.info('Sub-menu', failure);
      return undefined;
    }
  }
}
