import { inject, Service } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { log } from '@/providers/log';
import { type Asking, Refusal, refused } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { menu, type MenuItem } from '@/records/home/menu';
import type { Reader } from '@/records/reader';

interface MenuAsking extends Asking {
  /** Whether the older operation is asked when the menu has no entries: some tenants' menus are known to it only. */
  asksOlder?: boolean;
}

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
    copy: 'approvalmenu' | 'myofficemenu' | 'myteammenu' | 'requestmenu' | undefined,
    syskey: number | undefined,
    { asksOlder = true, ...asking }: MenuAsking,
  ): Promise<MenuItem[] | undefined> {
    const reply = await this.server.readOrTell(
      'servicemenu/getSubMenuList1',
      { syskey },
      { reply: menu, quietOffline: true, ...asking },
    );
    if (!reply) return undefined;
    const menuList = reply.menuList.length === 0 && asksOlder ? await this.readOlder(syskey) : reply.menuList;
    if (copy && menuList?.length) await this.store.set(copy, { menuList });
    return menuList;
  }

  /** What waits of the user's own requests; nothing after a failure or a refusal, which leave the counts that show. */
  async countRequests<R>(reply: Reader<R>, callSite: number): Promise<R | undefined> {
    const counts = await this.server
      .readRows('serviceRegistrationAPI/getRequestNotiCountByEmpSK', {}, { reply, callSite, quietOffline: true })
      .catch(refused);
    return counts instanceof Refusal ? undefined : counts;
  }

  private async readOlder(syskey: number | undefined): Promise<MenuItem[] | undefined> {
    try {
      return (await this.server.post('serviceLogin/getSubMenuList', { syskey }, { reply: menu })).menuList;
    } catch (failure) {
      log.info('Sub-menu', failure);
      return undefined;
    }
  }
}
