import { inject, Service } from '@angular/core';
import { Device } from '@/platform/device';
import { log } from '@/providers/log';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session, SessionEnded, throwIfEnded } from '@/providers/session/session';
import { flag, having, optional, record } from '@/records/reader';

/** Whether a session still holds. A reply that does not say so ends nothing. */
const validity = having(record({ state: optional(flag) }), ({ state }) => state !== undefined);

/** Asks the tenant server whether the user's session still holds: it may have been ended from elsewhere. */
@Service()
export class SessionCheck {
  private readonly device = inject(Device);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** Fails when the server does not say. */
  async holds(): Promise<boolean> {
    const { t1 } = this.session.user()!;
    const { id: t2 } = await this.device.info();
    const { state } = t1.includes('@')
      ? await this.server.post('serviceLogin/checkValidMailUser', { t1 }, { reply: validity, mayResend: true })
      : await this.server.post('serviceAttendance/checkvalidUser1', { t1, t2 }, { reply: validity, mayResend: true });
    return !!state;
  }

  /**
   * Called when a server has refused something that waits: fails when that is about the session. What was refused is to
   * leave again once its user has signed in.
   */
  async blameFor(refusal: string): Promise<void> {
    if (!this.session.user()?.t1) return;
    const holds = await this.holds().catch(throwIfEnded);
    if (holds ?? true) return;
    log.info('Refused as the session has ended', refusal);
    throw new SessionEnded();
  }
}
