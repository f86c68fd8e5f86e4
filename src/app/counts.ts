import { effect, inject, Service, untracked } from '@angular/core';
import { Badge } from '@/platform/network/badge';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Queue } from '@/platform/queue';
import { Events } from '@/providers/events';
import { Readings } from '@/providers/lists/readings';
import { log } from '@/providers/log';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { flag, inAnyState, number, optional, record } from '@/records/reader';

const countsReply = record({
  /** Missing in a reply that tells nothing. */
  state: optional(flag),
  /** Unread notifications. */
  noticount: number,
  /** Unread chat messages. */
  chatnoticount: number,
  /** True when the user's home is registered, or needs no registering. */
  wfhflag: flag,
});

const nothing = countsReply({});
/** Whether the user has a home is not known until the server has told. */
const unknown: Omit<typeof nothing, 'wfhflag'> & { wfhflag?: boolean } = { ...nothing, wfhflag: undefined };

/** What waits to be seen by the signed-in user. The server counts it, except for the attendance notices of this phone. */
@Service()
export class Counts {
  private readonly badge = inject(Badge);
  private readonly notices = new Queue();
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  private readonly counted = this.session.own(unknown);
  private readonly attendance = this.session.own(0);
  private question = 0;
  private readonly readings = new Readings(() => this.read());

  readonly current = this.counted.asReadonly();

  constructor() {
    const events = inject(Events);
    events.on('chatnoti', (seen) => (seen === 'checkinclear' ? this.clearAttendance() : this.readInTurn()));
    events.on('remove-noti', () => this.read());
    effect(() => {
      if (!this.session.id()) untracked(() => this.showBadge());
    });
  }

  read(): Promise<void> {
    return this.readings.begin(() => this.ask());
  }

  /** As `read`, but after the reading that is under way: messages come faster than a slow server counts them. */
  readInTurn(): void {
    this.readings.readInTurn();
  }

  private async ask(): Promise<void> {
    const question = ++this.question;
    try {
      const asking = { reply: inAnyState(countsReply), mayRepeat: () => question === this.question };
      const reply = await this.server.readRows('serviceLogin/allnotification', {}, asking);
      if (reply?.state === undefined || question !== this.question) return;
      this.counted.set(reply.state ? reply : nothing);
      this.showBadge();
    } catch (failure) {
      log.info('The counts stay as they are', failure);
    }
  }

  addAttendance(): Promise<void> {
    const isThere = this.session.asker();
    return this.notices.add(async () => {
      const count = number(await this.store.get('attnoti')) + 1;
      if (!isThere()) return;
      this.attendance.set(count);
      this.showBadge();
      await this.store.set('attnoti', count);
    });
  }

  /** Leaves the attendance notices out until the next one arrives. */
  hideAttendance(): void {
    this.attendance.set(0);
  }

  private async clearAttendance(): Promise<void> {
    this.attendance.set(0);
    this.showBadge();
    await this.store.set('attnoti', 0);
  }

  private showBadge(): void {
    void this.badge.set(this.attendance() + this.counted().chatnoticount);
  }
}
