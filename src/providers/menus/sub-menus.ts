import { inject, Service } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { log } from '@/providers/log';
import { Overlays } from '@/providers/screens/overlays';
import { type Asking, Refusal, refused } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session, throwIfEnded } from '@/providers/session/session';
import { approvalCount } from '@/records/home/home';
import { menu, type MenuItem } from '@/records/home/menu';
import { inAnyState, type Reader } from '@/records/reader';

interface MenuAsking extends Asking {
  /** Whether the older operation is asked when the menu has no entries: some tenants' menus are known to it only. */
  asksOlder?: boolean;
  /** Whether a tenant may do without the menu: it is empty then, whatever the server says in its place. */
  mayBeMissing?: boolean;
}

/** The menus that stand behind the entries of others. */
@Service()
export class SubMenus {
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  /**
   * The menu behind the entry with the given key, which is stored under `copy`. Without a menu the user has been told
   * why, if the phone is online.
   */
  async refresh(
    copy: 'approvalmenu' | 'myofficemenu' | 'myteammenu' | 'requestmenu' | undefined,
    syskey: number | undefined,
    { asksOlder = true, mayBeMissing, ...asking }: MenuAsking,
  ): Promise<MenuItem[] | undefined> {
    const reply = await this.server
      .readRows(
        'servicemenu/getSubMenuList1',
        { syskey },
        { reply: mayBeMissing ? inAnyState(menu) : menu, quietOffline: true, ...asking },
      )
      .catch(refused);
    if (!reply) return undefined;
    const entries = reply instanceof Refusal ? [] : reply.menuList;
    const menuList = entries.length === 0 && asksOlder ? await this.readOlder(syskey) : entries;
    if (reply instanceof Refusal && !menuList?.length) {
      await this.session.stay(this.overlays.refusal(reply.message));
      return undefined;
    }
    if (copy && menuList?.length) await this.store.set(copy, { menuList });
    return menuList;
  }

  /** What waits of the user's own requests; nothing after a failure or a refusal, which leave the counts that show. */
  countRequests<R>(reply: Reader<R>, callSite?: number): Promise<R | undefined> {
    return this.count('serviceRegistrationAPI/getRequestNotiCountByEmpSK', reply, callSite);
  }

  /** What waits for the user's decision, likewise. A false `state` counts none. */
  countApprovals(callSite?: number): Promise<ReturnType<typeof approvalCount> | undefined> {
    return this.count('serviceRegistrationAPI/getApprovalNotiCountByEmpSK', inAnyState(approvalCount), callSite);
  }

  private async count<R>(operation: string, reply: Reader<R>, callSite?: number): Promise<R | undefined> {
    const counts = await this.server.readRows(operation, {}, { reply, callSite, quietOffline: true }).catch(refused);
    return counts instanceof Refusal ? undefined : counts;
  }

  private async readOlder(syskey: number | undefined): Promise<MenuItem[] | undefined> {
    try {
      return (await this.server.post('serviceLogin/getSubMenuList', { syskey }, { reply: menu })).menuList;
    } catch (failure) {
      throwIfEnded(failure);
      log.info('Sub-menu', failure);
      return undefined;
    }
  }
}
