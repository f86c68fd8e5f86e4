import { inject, Service } from '@angular/core';
import { Events } from '@/providers/events';
import { Saving } from '@/providers/forms/saving';
import { closer, inFront, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { GroupOperations } from '@/pages/chat/shared/group-operations';

/** Changes who is in a group, and in which role. What is open of that group is out of date then, and closes. */
@Service({ autoProvided: false })
export class Membership {
  private readonly close = closer();
  private readonly events = inject(Events);
  private readonly groups = inject(GroupOperations);
  private readonly isInFront = inFront();
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly saving = inject(Saving);

  readonly isBusy = this.saving.isBusy;

  /** Makes one change at a time: after a question where there is one, and with a word of success. */
  async change(
    operation: (groups: GroupOperations) => Promise<boolean>,
    { question, success }: { question?: string; success?: string },
  ): Promise<void> {
    if (this.isBusy() || (question && !(await this.overlays.confirm(question)))) return;
    if (!(await this.saving.run(() => operation(this.groups)))) return;
    this.events.publish('change-message');
    await this.navigation.settled();
    if (this.isInFront()) await this.leaveConversation();
    if (success) await this.overlays.toast(success);
  }

  /** A conversation that a push or another area has opened has no Collaboration under it. */
  private async leaveConversation(): Promise<void> {
    if (await this.navigation.backTo('SupertabsPage')) return;
    if (await this.navigation.backTo('ChatPage')) await this.navigation.pop();
    else await this.close();
  }
}
