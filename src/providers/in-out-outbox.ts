import { computed, inject, Service } from '@angular/core';
import { Attendance } from '@/providers/attendance';
import { texts } from '@/providers/language';
import { LocalDatabase, type Row, type Values } from '@/providers/local-database';
import { log } from '@/providers/log';
import { Overlays } from '@/providers/overlays';
import { Session } from '@/providers/session';
import { TenantServer } from '@/providers/tenant-server';
import { shownDay, timeFormat } from '@/providers/time-texts';
import type { InOutRecord, NextAction } from '@/records/attendance';
import type { ServiceReply } from '@/records/session';

interface SaveReply extends ServiceReply {
  /** What the server expects next. */
  msgCode?: NextAction;
}

/**
 * Brings times in and out to the server. A record lies on the phone until the server has taken it: whatever happens in
 * between, it is sent again, and the server tells by its time when it has it already.
 */
@Service()
export class InOutOutbox {
  private readonly attendance = inject(Attendance);
  private readonly database = inject(LocalDatabase);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  private readonly records = this.session.own<readonly InOutRecord[]>([]);
  /** Those that the server has refused since the app started: the user knows, and they rest until the next start. */
  private readonly refused = this.session.own<readonly string[]>([]);
  /** The user's records that are still to be sent. */
  readonly waiting = computed(() => {
    const user = String(this.session.user()?.empSK);
    return this.records().filter(({ t1, t3, t4 }) => t1 === user && !this.refused().includes(t3 + t4));
  });

  private readonly textData = texts({
    In: ['Time In', 'အလုပ်ဝင်ချိန်'],
    Out: ['Time Out', 'အလုပ်ဆင်းချိန်'],
    recorded: ['recorded', 'မှတ်တမ်းတင်ပြီးပါပြီ'],
  });

  /** Sends a record that the user has just confirmed; fails when the server cannot be reached. */
  async send(record: InOutRecord, quiet = false): Promise<boolean> {
    await this.change(() => this.database.insert('checkin_data1', [toRow(record)]));
    const { taken, message } = await this.post(record);
    // The user learns of a refusal and makes a new record.
    if (!taken) await this.forget(record);
    if (message && !(taken && quiet)) await this.overlays.toast(message);
    return taken;
  }

  /** Sends what was left behind, the oldest first, and answers whether the server took any of it; fails as `send`. */
  async sendWaiting(): Promise<boolean> {
    await this.change();
    let any = false;
    for (const record of this.waiting()) {
      const { taken, message } = await this.post(record);
      any ||= taken;
      if (!taken) this.refused.update((times) => [...times, record.t3 + record.t4]);
      const name = `${this.textData()[record.t5]} ${shownDay(record.t3)} ${timeFormat(record.t4)}`;
      await this.overlays.toast(`${name}: ${taken ? this.textData().recorded : message}`, 5000);
    }
    return any;
  }

  private async post(record: InOutRecord): Promise<{ taken: boolean; message?: string }> {
    this.attendance.waitingFor.set('server');
    const { state, msgCode, msgDesc } = await this.server.post<SaveReply>('serviceAttendance/saveInOut', record);
    const taken = state || msgDesc === 'Duplicate Entry.';
    if (taken) {
      this.attendance.keep(record, (state ? msgCode : undefined) ?? (record.t5 === 'In' ? 'out' : 'in'));
      await this.forget(record);
    }
    return { taken, message: msgDesc };
  }

  private forget({ t1, t3, t4, t5 }: InOutRecord): Promise<void> {
    return this.change(() => this.database.remove('checkin_data1', { t1, t3, t4, t5 }));
  }

  /** Without its database the phone still records times; it only cannot keep them. */
  private async change(write?: () => Promise<void>): Promise<void> {
    try {
      await write?.();
      this.records.set((await this.database.rows('checkin_data1')).map(toRecord));
    } catch (failure) {
      log.info('Unsent times', failure);
    }
  }
}

function toRow({ countcheck, ...record }: InOutRecord): Values<'checkin_data1'> {
  return { ...record, n1: countcheck };
}

/** Rows of earlier versions lack the photo, and no database keeps the decimals of a position. */
function toRecord({ t1, t2, t3, t4, t5, t6, t8, t9, locationSK, n1, n7, n8, status }: Row<'checkin_data1'>) {
  return {
    ...{ t1, t2, t3, t4, t5, locationSK, t8, t9 },
    n7: Number(n7).toFixed(6),
    n8: Number(n8).toFixed(6),
    ...(n1 && { countcheck: Number(n1) }),
    ...(status && { status: String(status) }),
    t6: t6 ?? '',
  } as InOutRecord;
}
