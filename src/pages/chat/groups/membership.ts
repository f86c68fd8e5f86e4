import { inject, Service, signal } from '@angular/core';
import { Events } from '@/providers/events';
import { inFront, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { GroupOperations } from '@/pages/chat/shared/group-operations';

/** Changes who is in a group, and in which role. What is open of that group is out of date then, and closes. */
@Service({ autoProvided: false })
export class Membership {
  private readonly events = inject(Events);
  private readonly groups = inject(GroupOperations);
  private readonly isInFront = inFront();
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);

  private readonly busy = signal(false);
  readonly isBusy = this.busy.asReadonly();

  /** Makes one change at a time: after a question where there is one, and with a word of success. */
  async change(
    operation: (groups: GroupOperations) => Promise<boolean>,
    { question, success }: { question?: string; success?: string },
  ): Promise<void> {
    if (this.busy() || (question && !(await this.overlays.confirm(question)))) return;
    this.busy.set(true);
    try {
      if (!(await operation(this.groups))) return;
      this.events.publish('change-message');
      if (this.isInFront()) await this.leaveConversation();
      if (success) await this.overlays.toast(success);
    } finally {
      this.busy.set(false);
    }
  }

  /** A conversation that a push or another area has opened has no Collaboration under it. */
  private async leaveConversation(): Promise<void> {
    if (await this.navigation.backTo('SupertabsPage')) return;
    await this.navigation.backTo('ChatPage');
    await this.navigation.pop();
  }
}
