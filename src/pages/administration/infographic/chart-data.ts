import { DestroyRef, inject, Service, signal } from '@angular/core';
import type { Figure } from '@/components/charts/figure';
import { NetworkProvider } from '@/platform/network/network';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Overlays } from '@/providers/screens/overlays';
import { Refusal, refusable } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import type { DashboardChart } from './charts';

/** How one chart stands. Its figure stays until the next reply is there. */
export interface ChartState {
  figure?: Figure;
  isLoading?: boolean;
  /** What the server said in place of figures. */
  refusal?: string;
  /** Asks again what got no answer. */
  retry?: () => void;
  /** What it was asked for with. */
  fields?: object;
}

/** The figures of one dashboard's charts: for each the answer to the latest question. */
@Service({ autoProvided: false })
export class ChartData {
  private readonly network = inject(NetworkProvider);
  private readonly overlays = inject(Overlays);
  private readonly owner = inject(DestroyRef);
  private readonly server = inject(TenantServer);
  private readonly store = inject(KeyValueStore);

  private readonly states = signal<ReadonlyMap<DashboardChart, ChartState>>(new Map());

  stateOf(chart: DashboardChart): ChartState {
    return this.states().get(chart) ?? {};
  }

  /** Asks for charts side by side. Of those that fail only the first is told: a toast for each would fill the screen. */
  request(charts: readonly DashboardChart[], fieldsOf: (chart: DashboardChart) => object): void {
    let isTold = false;
    const tell = (failure: unknown, callSite: number) => {
      if (isTold || !this.network.checkNetwork()) return;
      isTold = true;
      void this.overlays.networkFailure(failure, callSite);
    };
    for (const chart of charts) void this.read(chart, fieldsOf(chart), tell);
  }

  /** Asks again for all that shows, where nobody waits for it: a figure stays where its server says nothing new. */
  catchUp(): void {
    for (const [chart, { fields = {} }] of this.states()) void this.read(chart, fields);
  }

  private async read(chart: DashboardChart, fields: object, tell?: (failure: unknown, callSite: number) => void) {
    const { title, heading, source, copy } = chart;
    if (!source) return;
    const { figure } = this.stateOf(chart);
    const waiting = { figure, fields, isLoading: true };
    this.set(chart, waiting);
    const isWanted = () => !this.owner.destroyed && this.stateOf(chart) === waiting;
    try {
      const shaped = await this.server.post(`serviceEmployee/${source.operation}`, fields, {
        reply: refusable(source.reply),
      });
      if (!isWanted()) return;
      this.set(chart, { figure: shaped && { ...shaped.figure, title: heading ?? title }, fields });
      if (shaped && copy) void this.store.set(copy, shaped.rows);
    } catch (failure) {
      if (!isWanted()) return;
      if (!tell && figure) return this.set(chart, { figure, fields });
      const refusal = failure instanceof Refusal ? failure.message : undefined;
      this.set(chart, { refusal, fields, retry: () => this.request([chart], () => fields) });
      if (refusal === undefined) tell?.(failure, source.callSite);
    }
  }

  private set(chart: DashboardChart, state: ChartState): void {
    this.states.update((states) => new Map(states).set(chart, state));
  }
}
