import { inject, Service } from '@angular/core';
import { Once } from '@/providers/forms/once';
import { Overlays } from '@/providers/screens/overlays';
import { isAnswer } from '@/providers/servers/answers';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session } from '@/providers/session/session';
import { serviceReply } from '@/records/account/session';

type Reply = ReturnType<typeof serviceReply>;

interface Deletion {
  /** Whether the server lists it no more. Fails when it does not say. */
  isGone(): Promise<boolean>;
  /** The number of the request, for support. */
  callSite: number;
  /** Where it does not go to the tenant server as usual. */
  send?(): Promise<Reply>;
  /** Has the lists read anew that show it: it may be gone also without an answer, or by somebody else's hand. */
  tell?(): void;
}

/** Deletes what servers hold. They refuse to delete what is gone, so after a lost answer it looks first. */
@Service()
export class Deletions {
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** Those that got no clear answer. */
  private readonly lost = new Map<string, Once<object>>();

  /** What the server says. Without an answer the user has been told. */
  async delete(operation: string, fields: object, deletion: Deletion): Promise<Reply | undefined> {
    const reply = await this.session.stay(this.deleteOnce(operation, fields, deletion));
    deletion.tell?.();
    return reply;
  }

  private async deleteOnce(
    operation: string,
    fields: object,
    { isGone, callSite, send = () => this.server.change(operation, fields, { reply: serviceReply }) }: Deletion,
  ): Promise<Reply | undefined> {
    const name = JSON.stringify([this.session.id(), operation, fields]);
    const once = this.lost.get(name) ?? new Once<object>();
    const look = async () => {
      if (!(await isGone())) return false;
      // A list may leave out what is still there, such as an older request. Once more does no harm to what is gone.
      await send().catch((failure) => {
        if (!isAnswer(failure)) throw failure;
      });
      return true;
    };
    try {
      const answer = await once.deliver(fields, { send, look });
      return 'found' in answer ? { state: true, msgDesc: '' } : answer;
    } catch (failure) {
      await this.overlays.networkFailure(failure, callSite);
      return undefined;
    } finally {
      if (once.open) this.lost.set(name, once);
      else this.lost.delete(name);
    }
  }
}
