import { inject, Service } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { SubMenus } from '@/providers/menus/sub-menus';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { type MenuItem, menuItem } from '@/records/home/menu';
import { list, record } from '@/records/reader';

const mainMenu = record({ menuList: list(menuItem), footer: list(menuItem), footerList: list(menuItem) });
const asking = { reply: mainMenu, callSite: 415, quietOffline: true };

/** The menu at the foot of My Day: the stored copy first, then the server's. */
@Service()
export class MyDayFooter {
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);
  private readonly subMenus = inject(SubMenus);

  readonly items = this.session.own<readonly MenuItem[]>([]);

  async funcmenu(): Promise<void> {
    this.items.set(list(menuItem)(await this.store.get('mydayfooter')));
    const reply = await this.server.read('servicemenu/getMenuList1', {}, asking);
    if (reply?.menuList.length) await this.getFooterMenuList(reply.footer);
  }

  /** Asks by the operations that older servers know. */
  async funcmenuOfLogin(): Promise<void> {
    const fields = { admin: this.session.user()?.admin, n1: 1 };
    let reply = await this.server.read('serviceLogin/getMenuList1', fields, asking);
    if (reply?.menuList.length === 0) {
      reply = await this.server.read('serviceLogin/getMenuList', fields, { reply: mainMenu });
    }
    if (reply) await this.getFooterMenuList(reply.footerList);
  }

  /** The footer stands under the first of the entries; a user without one has none. */
  private async getFooterMenuList(entries: MenuItem[]): Promise<void> {
    if (entries.length === 0) {
      this.items.set([]);
      return this.store.remove('mydayfooter');
    }
    const items = await this.subMenus.refresh(undefined, entries[0].syskey, { asksOlder: false, callSite: 413 });
    if (!items?.length) return;
    this.items.set(items);
    await this.store.set('mydayfooter', items);
  }
}
