import { inject, Service } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import type { Asking } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { serviceReply } from '@/records/account/session';
import {
  type Config,
  configChange,
  type ConfigListEntry,
  configEntries,
  type ConfigSection,
  configValue,
} from '@/records/administration/config-list';
import { optional, record } from '@/records/reader';

const reply = record({ dataList: optional(configEntries) });

/** The tenant's configuration list; `configValue` tells what a list says. */
@Service()
export class TenantConfig {
  private readonly events = inject(Events);
  private readonly server = inject(TenantServer);
  private readonly store = inject(KeyValueStore);

  /** How many questions went out, and which of them the stored copy answers: no older answer replaces it. */
  private asked = 0;
  private kept = 0;

  /**
   * Reads the list, tells the app of it and stores it, unless it is empty: that says nothing. Nothing when the request
   * fails or its reply has no list.
   */
  async read(asking: Asking): Promise<ConfigListEntry[] | undefined> {
    const question = ++this.asked;
    const entries = await this.fetch('serviceRegistrationAPI/getVantorConfigList', asking);
    if (!entries?.length || question < this.kept) return entries;
    this.events.publish('configList', entries);
    await this.keep(entries, question);
    return entries;
  }

  /** Renews the stored copy and tells nobody, so that a listener of "configList" can call it. */
  async refreshCopy(): Promise<void> {
    const question = ++this.asked;
    const entries = await this.fetch('serviceLogin/getConfigList', { callSite: 17, quietOffline: true });
    if (entries?.length && question > this.kept) await this.keep(entries, question);
  }

  /** The list as it was last read. */
  copy(): Promise<ConfigListEntry[] | undefined> {
    return this.store.get('configList');
  }

  /** Changes one section of a list. False when the list lacks its entry, or when the user was told why it was not done. */
  async updateConfigList<S extends ConfigSection>(
    entries: readonly ConfigListEntry[],
    section: S,
    value: Config[S],
  ): Promise<boolean> {
    const change = configChange(entries, section, value);
    if (!change) return false;
    const done = await this.server.perform(
      'serviceLogin/updateConfig',
      { ...change, fcmtoken: undefined },
      { reply: serviceReply, callSite: 71 },
    );
    if (!done && !(await this.has(section, value))) return false;
    await this.read({ callSite: 70 });
    return true;
  }

  /** Whether the tenant has a value: a change may have arrived though its answer was lost. */
  private async has<S extends ConfigSection>(section: S, value: Config[S]): Promise<boolean> {
    const entries = await this.fetch('serviceRegistrationAPI/getVantorConfigList', {});
    return !!entries && configValue(entries, section) === value;
  }

  private async keep(entries: ConfigListEntry[], question: number): Promise<void> {
    this.kept = question;
    await this.store.set('configList', entries);
  }

  private async fetch(operation: string, asking: Asking): Promise<ConfigListEntry[] | undefined> {
    return (await this.server.read(operation, {}, { ...asking, reply }))?.dataList;
  }
}
