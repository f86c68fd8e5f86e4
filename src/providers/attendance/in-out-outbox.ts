import { HttpErrorResponse } from '@angular/common/http';
import { computed, inject, Service, signal } from '@angular/core';
import { Attendance, kindOf } from '@/providers/attendance/attendance';
import { Events } from '@/providers/events';
import { texts } from '@/providers/texts/language';
import { LocalDatabase, type Row } from '@/providers/storage/local-database';
import { log } from '@/providers/log';
import { Overlays } from '@/providers/screens/overlays';
import { Session, SessionEnded } from '@/providers/session/session';
import { StoredFiles } from '@/providers/storage/stored-files';
import { TenantServer } from '@/providers/servers/tenant-server';
import { recordToday, shownDay, timeFormat } from '@/providers/texts/time-texts';
import { type InOutRecord, type InOutReply, inOutReply, serverTimeReply } from '@/records/attendance/attendance';

/** A record that lies on this phone, with what the server said if it has refused it before. */
interface Waiting {
  id: number;
  record: InOutRecord;
  refusal: string | null;
}

/** Stands in `n2` of a refused record that has been made anew, by whatever road: taken later, it would count twice. */
const replaced = 'replaced';

/**
 * Brings times in and out to the server. A record lies on the phone until the server has taken it: whatever happens in
 * between, it is sent again, and the server tells by its time when it has it already.
 */
@Service()
export class InOutOutbox {
  private readonly attendance = inject(Attendance);
  private readonly database = inject(LocalDatabase);
  private readonly files = inject(StoredFiles);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  /** Everybody's records that lie on this phone. */
  private readonly rows = signal<readonly Row<'checkin_data1'>[]>([]);
  /** Those that the server has refused in this session rest until the next one. */
  private readonly resting = this.session.own<readonly number[]>([]);
  /** The signed-in user's records that nothing has replaced, the oldest first. */
  private readonly own = computed(() => {
    const user = String(this.session.user()?.empSK);
    return this.rows().filter(
      ({ t1, t10, n2 }) => t1 === user && (t10 === null || this.session.isAt(t10)) && n2 !== replaced,
    );
  });
  /** Those of them that are still to be sent. */
  readonly waiting = computed<Waiting[]>(() =>
    this.own()
      .filter(({ id }) => !this.resting().includes(id))
      .map((row) => ({ id: row.id, refusal: row.t11, record: toRecord(row) })),
  );

  private readonly textData = texts({
    In: ['Time In', 'အလုပ်ဝင်ချိန်'],
    Out: ['Time Out', 'အလုပ်ဆင်းချိန်'],
    recorded: ['recorded', 'မှတ်တမ်းတင်ပြီးပါပြီ'],
    refused: ['The server did not record it.', 'ဆာဗာက မှတ်တမ်း မတင်ခဲ့ပါ။'],
  });

  constructor() {
    inject(Events).on('inoutflag', (action) => this.settle({ t3: recordToday(), t5: kindOf(action) }));
  }

  /** Reads what lies on this phone. */
  restore(): Promise<void> {
    return this.change();
  }

  /** Gives up what the server's last record shows to be there: sent without an answer, or recorded elsewhere. */
  async settleByLast(): Promise<void> {
    const last = this.attendance.last();
    const made = this.attendance.made();
    // A record that this phone has seen through is an earlier one than any that waits.
    if (last && (made?.t3 !== last.t3 || made.t5 !== last.t5)) await this.settle(last);
  }

  /** Sends a record that the user has just confirmed, and answers whether it was recorded; fails without an answer. */
  async send(record: InOutRecord, quiet = false): Promise<boolean> {
    const { countcheck, ...columns } = record;
    const { domain } = this.session.tenant();
    const { t1, t3, t4, t5 } = record;
    await this.settle(record);
    await this.change(() => this.database.insert('checkin_data1', [{ ...columns, n1: countcheck, t10: domain }]));
    const { state, msgCode, msgDesc } = await this.post(record);
    if (state) this.attendance.keep(record, msgCode);
    // The user learns of a refusal and makes a new record.
    await this.change(() => this.database.remove('checkin_data1', { t1, t3, t4, t5, t10: domain }));
    if (!state) await this.overlays.toast(msgDesc || this.textData().refused);
    else if (msgDesc && !quiet) await this.overlays.toast(msgDesc);
    return state;
  }

  /** Sends what was left behind, and answers whether the server took any of it; fails as `send`. */
  async sendWaiting(): Promise<boolean> {
    await this.change();
    let any = false;
    for (const waiting of this.waiting()) any = (await this.sendAgain(waiting)) || any;
    return any;
  }

  /** A time of this day and kind is recorded otherwise: the unsent and the refused ones are not sent any more. */
  private async settle({ t3, t5 }: Pick<InOutRecord, 't3' | 't5'>): Promise<void> {
    for (const { id, t6, t11: refusal } of this.own().filter((row) => row.t3 === t3 && row.t5 === t5)) {
      await this.change(() =>
        refusal
          ? this.database.update('checkin_data1', { n2: replaced }, { id })
          : this.database.remove('checkin_data1', { id }),
      );
      // The record may have arrived after all, and then names its photo.
      if (t6) void this.files.deliverStaged('timein', t6);
    }
  }

  private async sendAgain({ id, record, refusal }: Waiting): Promise<boolean> {
    const { state, msgCode, msgDesc } = await this.post(record).catch((failure) => this.asRefusal(failure));
    const { recorded, refused, [record.t5]: kind } = this.textData();
    const tell = (what: string) =>
      this.overlays.toast(`${kind} ${shownDay(record.t3)} ${timeFormat(record.t4)}: ${what}`, 5000);

    if (state || msgDesc === 'Duplicate Entry.') {
      // What is older than the last record says nothing of how the day stands.
      if (record.t3 >= (this.attendance.last()?.t3 ?? '')) this.attendance.keep(record, msgCode);
      await this.change(() => this.database.remove('checkin_data1', { id }));
      if (record.t6) void this.files.deliverStaged('timein', record.t6);
      await tell(recorded);
      return true;
    }
    this.resting.update((ids) => [...ids, id]);
    const reason = msgDesc || refused;
    if (reason !== refusal) {
      await this.change(() => this.database.update('checkin_data1', { t11: reason }, { id }));
      await tell(reason);
    }
    return false;
  }

  /** A server that fails on one record while it answers otherwise refuses it: it would hold up every later one. */
  private async asRefusal(failure: unknown): Promise<InOutReply> {
    const isOutOfReach = failure instanceof HttpErrorResponse && (failure.status < 400 || failure.status > 500);
    if (isOutOfReach || failure instanceof SessionEnded) throw failure;
    await this.server.post('serviceAttendance/getServerTimeIn', { n1: 0 }, { reply: serverTimeReply });
    return { state: false, msgDesc: '' };
  }

  private post(record: InOutRecord): Promise<InOutReply> {
    this.attendance.waitingFor.set('sending');
    return this.server.post('serviceAttendance/saveInOut', record, { reply: inOutReply });
  }

  /** Without its database the phone still records times; it only cannot keep them. */
  private async change(write?: () => Promise<void>): Promise<void> {
    try {
      await write?.();
      this.rows.set(await this.database.rows('checkin_data1'));
    } catch (failure) {
      log.info('Unsent times', failure);
    }
  }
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
