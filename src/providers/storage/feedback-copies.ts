import { inject, Service } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import type { FeedbackClass, FeedbackQuestion } from '@/records/feedback';

/** Keeps the training classes that wait for feedback, with their questions, for times without a network. */
@Service()
export class FeedbackCopies {
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  /** The numbers name the two requests in the network-failure toast. */
  async refresh(classesCallSite: number, questionsCallSite: number): Promise<void> {
    const classes = await this.read<FeedbackClass>('getfeedbackList', {}, classesCallSite);
    if (!classes) return;
    await this.store.set('requestfeedbacklist', classes);
    const copies = await Promise.all(
      classes.map(async ({ syskey: key }) => {
        const test = await this.read<FeedbackQuestion>('getfeedbackQList', { classSK: `${key}` }, questionsCallSite);
        return test ? [{ key, test }] : [];
      }),
    );
    await this.store.set('requestfeedbackque', copies.flat());
  }

  /** The records of a list; nothing when the server could not be reached, or refused. */
  private async read<T>(operation: string, fields: Record<string, string>, callSite: number): Promise<T[] | undefined> {
    const query = new URLSearchParams({ empSK: `${this.session.user()?.empSK}`, ...fields });
    const asked = { callSite, quietOffline: true };
    const reply = await this.server.read<T[] | object>(`serviceFeedback/${operation}?${query}`, {}, asked);
    return Array.isArray(reply) ? reply : undefined;
  }
}
