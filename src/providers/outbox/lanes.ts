import { Queue } from '@/platform/queue';
import type { Item } from './item';

/** What leaves in its order. Each user has lanes of their own: what a former one has asked may hang for minutes. */
export class Lanes {
  private readonly queues = new Map<string, Queue>();

  of({ owner, lane }: Pick<Item, 'owner' | 'lane'>): Queue {
    const name = `${owner} ${lane}`;
    const queue = this.queues.get(name) ?? new Queue();
    this.queues.set(name, queue);
    return queue;
  }
}
