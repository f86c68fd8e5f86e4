import { inject } from '@angular/core';
import { inboxQuestion } from '@/pages/approvals/inbox-question';
import { Once, type Way } from '@/providers/forms/once';
import { TenantServer } from '@/providers/servers/tenant-server';
import { clearReply } from '@/records/account/session';
import { approvalBundle } from '@/records/requests/approval';
import { type Decision, isAbout } from './decision';

/** What goes to the server: a decision with the reason for it, if the tenant wants one. */
export interface Given {
  decision: Decision;
  reason?: string;
}

type Answer = ReturnType<typeof clearReply>;

/** Brings the decisions of one screen to the server, each once, and remembers those that have left without a clear answer. */
export class SentDecisions {
  private readonly server = inject(TenantServer);

  private lost: Once<Given>[] = [];

  /**
   * What the server says; where that got lost, the inbox tells whether the decision was taken. `hadNetwork` tells whether
   * the phone has had a network since the button was pressed.
   */
  async send(given: Given, hadNetwork: () => boolean): Promise<Answer> {
    const once = new Once<Given>(hadNetwork);
    // What was lost of the same requests has been looked for.
    this.lost = this.lost.filter(({ open }) => open && !isAbout(open.sent.decision, given.decision));
    const way: Way<Given, Answer> = {
      send: ({ decision, reason }) =>
        this.server.change(decision.operation, decision.body(reason), { reply: clearReply }),
      look: async ({ decision: { seenIn } }) => {
        if (!seenIn) return false;
        const { operation, fields } = inboxQuestion(seenIn.status);
        return seenIn.has(await this.server.post(operation, fields, { reply: approvalBundle }));
      },
    };
    try {
      const answer = await once.deliver(given, way);
      return 'found' in answer ? { state: true, msgDesc: '' } : answer;
    } finally {
      if (once.open) this.lost.push(once);
    }
  }

  /** Whether the server may have taken a decision, for all that anybody knows. */
  mayBeTaken(given: Given): boolean {
    return this.lost.some(({ open, mayBeThere }) => open?.sent === given && mayBeThere);
  }

  /** Whether any has left without a clear answer. */
  get areLost(): boolean {
    return this.lost.length > 0;
  }

  /** An earlier decision on the same requests, if its answer got lost and it has been taken. Fails when nobody can say. */
  async findTaken(decision: Decision): Promise<Decision | undefined> {
    for (const lost of this.lost) {
      const sent = lost.open?.sent.decision;
      if (!sent || !isAbout(sent, decision) || !(await lost.settle())) continue;
      this.lost = this.lost.filter((other) => other !== lost);
      return sent;
    }
    return undefined;
  }
}
