import { computed, inject, Service, signal } from '@angular/core';
import { todosOf } from '@/pages/performance/own-items';
import { PagedList } from '@/providers/lists/paged-list';
import { Navigation } from '@/providers/screens/navigation';
import { type CallSite, saysNothing } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { timeFormat } from '@/providers/texts/time-texts';
import type { TodoItem } from '@/records/performance/okr';

const pageSize = 30;

/** The user's to-do entries: page by page, narrowed on the phone, and ticked off. */
@Service({ autoProvided: false })
export class ToDoList {
  private readonly navigation = inject(Navigation);
  private readonly server = inject(TenantServer);
  private readonly user = inject(Session).user()!;

  readonly list = new PagedList((page, callSite) => this.getToDoList(page, callSite), { key: 'syskey', callSite: 379 });
  /** What the loaded entries are narrowed to; all of them show where nothing is set. */
  readonly filter = signal<{ complete?: 0 | 1; priority?: 'high' | 'medium' | 'low' }>({});

  readonly rows = computed(() => {
    const { complete, priority } = this.filter();
    return this.list
      .rows()
      .filter(
        (entry) =>
          (complete === undefined || entry.complete === complete) && (!priority || entry.priority === priority),
      )
      .map((entry) => ({ entry, time: timeFormat(entry.t3.replace(/^24/, '00')) }));
  });

  /** Completes a pending entry, and opens a completed one again. */
  async saveData({ syskey, t1, t2, t3, t4, n2 }: TodoItem): Promise<void> {
    const turned = { syskey, t1, t2, t3, t4, n1: this.user.empSK, n2: n2 === 0 ? 1 : 0 };
    await this.server.perform('serviceDailyLog/saveToDoList', turned, { ...saysNothing, callSite: 340 });
  }

  gotoDetail(data: TodoItem): Promise<void> {
    return this.navigation.push('TodoPage', { data });
  }

  private async getToDoList(page: number, callSite?: CallSite) {
    const { operation, fields, reply } = todosOf(this.user.empSK, page * pageSize + 1, (page + 1) * pageSize);
    const answer = await this.server.readRows(operation, fields, { reply, callSite });
    return answer && { rows: answer.rows, more: true };
  }
}
