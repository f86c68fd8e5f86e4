import { inject, Service, type WritableSignal } from '@angular/core';
import { Events } from '@/providers/events';
import { texts } from '@/providers/texts/language';
import { Overlays } from '@/providers/screens/overlays';
import type { RequestKind } from '@/providers/requests/request-kind';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { serviceReply } from '@/records/account/session';

/** Saves and deletes requests of every kind, and tells the lists that show them. */
@Service()
export class Requests {
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  private readonly textData = texts({ remove: ['Delete request?', 'ဖျက်ရန် သေချာပါသလား?'] });

  /** Sends a new, a changed or a decided request. When it was not saved, the user has been told why. */
  async save<R extends object>(kind: RequestKind<R>, record: object, callSite = kind.save.callSite): Promise<boolean> {
    const reply = await this.server.read(kind.save.operation, record, { reply: serviceReply, callSite });
    if (reply?.state) this.tellLists(kind);
    else if (reply) await this.overlays.refusal(reply.msgDesc, 5000);
    return !!reply?.state;
  }

  /** Deletes a request if the user means it. True when its form has nothing more to do; a refusal is told. */
  async remove<R extends object>(
    kind: RequestKind<R>,
    record: R,
    place: 'list' | 'form',
    busy: WritableSignal<boolean>,
  ): Promise<boolean> {
    if (busy() || !(await this.overlays.confirm(this.textData().remove))) return false;
    const { operation, fields } = kind.remove;
    const { callSite, refusal, reloads, closes } = kind.remove[place];
    const asking = { reply: serviceReply, callSite, busy };
    const reply = await this.server.read(operation, fields(record, this.session.user()!), asking);
    if (!reply) return false;
    if (reply.state) {
      this.tellLists(kind);
      return true;
    }
    if (reloads) this.events.publish(kind.reloadEvent);
    await this.overlays.toast(refusal ?? (reply.msgDesc || "Can't Delete!"));
    return !!closes;
  }

  private tellLists<R extends object>(kind: RequestKind<R>): void {
    this.events.publish(kind.reloadEvent);
    if (kind.isInInbox) this.events.publish('getPendingData');
  }
}
