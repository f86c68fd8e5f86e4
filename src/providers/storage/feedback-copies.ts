import { inject, Service } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Session } from '@/providers/session/session';
import type { Query } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { feedbackClass, feedbackQuestion, type FeedbackQuestionCopy } from '@/records/learning/feedback';
import { list, type Reader } from '@/records/reader';

/** Keeps the training classes that wait for feedback, with their questions, for times without a network. */
@Service()
export class FeedbackCopies {
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  /** The numbers name the two requests in the network-failure toast. */
  async refresh(classesCallSite: number, questionsCallSite: number, what: 'all' | 'questions' = 'all'): Promise<void> {
    const isThere = this.session.asker();
    const classes = await this.read('getfeedbackList', {}, feedbackClass, classesCallSite);
    if (!classes?.every(({ syskey }) => syskey)) return;
    if (what === 'all') await this.store.set('requestfeedbacklist', classes);
    // Until some questions have arrived, those of the last time stay.
    const copies: FeedbackQuestionCopy[] = [];
    await Promise.all(
      classes.map(async ({ syskey: key }) => {
        const test = await this.read('getfeedbackQList', { classSK: key }, feedbackQuestion, questionsCallSite);
        if (!isThere() || !test?.every(({ questionHeader }) => questionHeader.syskey)) return;
        copies.push({ key, test });
        await this.store.set('requestfeedbackque', [...copies]);
      }),
    );
  }

  /** The records of a list; nothing when the server could not be reached. A refusal reads as a record without a key. */
  private read<T>(operation: string, fields: Query, entry: Reader<T>, callSite: number): Promise<T[] | undefined> {
    const query = { empSK: this.session.user()?.empSK ?? 0, ...fields };
    const asking = { reply: list(entry), query, callSite, quietOffline: true };
    return this.server.read(`serviceFeedback/${operation}`, {}, asking);
  }
}
