import { computed, effect, inject, Service, untracked } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import { LoadingBarProgress } from '@/providers/screens/loading-bar';
import { Session } from '@/providers/session/session';
import type { InOut, InOutRecord, LastRecord, NextAction } from '@/records/attendance/attendance';

/** How long the prompt of an attendance action waits for the user. */
export const promptPatience = 90_000;

/** Where the user's day stands, and the guard that lets one attendance action run at a time. */
@Service()
export class Attendance {
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  /** The last record and the clock, as the server told them last. */
  readonly last = this.session.own<LastRecord | undefined>(undefined);
  readonly next = this.session.own<NextAction>('');
  /** The last record that was made with this phone: only of that one the time is known. */
  readonly made = this.session.own<InOutRecord | undefined>(undefined);
  /** The end of office hours, after which a time out counts as missed. */
  readonly officeEnd = this.session.own('173000');
  /** The end of the user's shift as "HH:mm", when it has one: a missed time out is proposed for then. */
  readonly shiftEnd = this.session.own<string | undefined>(undefined);
  /** The day of a missing time out, "yyyyMMdd", with the end of its shift, when it can be made up for. */
  readonly missed = computed(() => {
    const last = this.last();
    const end = this.shiftEnd();
    return last && end && isTimeOutMissing(last, this.officeEnd()) ? { day: last.t3, end } : undefined;
  });

  /** True while a time in, a time out or a check-in is under way, from its start to the server's answer. */
  readonly busy = this.session.own(false);
  /** What the user waits for meanwhile; nothing while it is the user who is asked. */
  readonly waitingFor = this.session.own<'position' | 'server' | 'sending' | undefined>(undefined);
  /** True while the user is asked to confirm at an office's code. */
  readonly atOfficeCode = this.session.own(false);

  constructor() {
    inject(Events).on('inoutflag', (action) => this.hear(kindOf(action)));
    const bar = inject(LoadingBarProgress);
    effect(() => {
      if (this.waitingFor()) bar.start();
      else if (untracked(bar.state) === 'running') bar.complete();
    });
  }

  /** Takes up what is stored, until a server has told more. */
  async restore(): Promise<void> {
    this.next.set((await this.store.get('inoutStatus')) ?? '');
    this.made.set(await this.store.get('lastinout'));
  }

  /** Takes up the last record as the server knows it. */
  take(last: LastRecord): void {
    this.last.set(last);
    this.expect(last.t5 === 'In' ? 'out' : 'in');
  }

  /** Takes up that a time was recorded today, though not by this phone's own record. */
  private hear(t5: InOut): void {
    this.last.update((last) => last && { ...last, t3: last.t1, t5 });
    this.made.set(undefined);
    void this.store.remove('lastinout');
    this.expect(t5 === 'In' ? 'out' : 'in');
  }

  expect(next: NextAction): void {
    this.next.set(next);
    void this.store.set('inoutStatus', next);
  }

  /** Takes up a record that the server has taken. */
  keep(record: InOutRecord, next: NextAction = record.t5 === 'In' ? 'out' : 'in'): void {
    this.last.update((last) => last && { ...last, t3: record.t3, t5: record.t5 });
    this.made.set(record);
    void this.store.set('lastinout', record);
    this.expect(next);
  }

  /** Runs an attendance action, unless another one is under way. */
  async alone<T>(action: () => Promise<T>): Promise<T | undefined> {
    if (this.busy()) return undefined;
    this.busy.set(true);
    try {
      return await action();
    } finally {
      this.busy.set(false);
      this.waitingFor.set(undefined);
    }
  }
}

/** The kind of time that an action names, in whatever letters. */
export function kindOf(action: string): InOut {
  return action.toLowerCase() === 'out' ? 'Out' : 'In';
}

/** Whether the last time in was never followed by a time out, on an earlier day or after office hours. */
export function isTimeOutMissing({ t1, t2, t3, t5 }: LastRecord, officeEnd: string): boolean {
  return t5 === 'In' && (t3 !== t1 || minutesOf(t2) > minutesOf(officeEnd));
}

/** The minutes since midnight of a time written as "HH:mm" or "HHmm"; seconds may follow. */
export function minutesOf(time: string): number {
  const digits = time.replace(':', '');
  return Number(digits.slice(0, 2)) * 60 + Number(digits.slice(2, 4));
}
