import { computed, inject, Service } from '@angular/core';
import { NetworkProvider } from '@/platform/network/network';
import { entryKind } from '@/providers/daily-log/entry-kind';
import type { EntryBody } from '@/providers/daily-log/entry-table';
import { readWeeksOf } from '@/providers/daily-log/server-week';
import { type InView, kindOfRow } from '@/providers/daily-log/week';
import { Events } from '@/providers/events';
import { Deletions } from '@/providers/forms/deletions';
import type { Item } from '@/providers/outbox/item';
import { Outbox } from '@/providers/outbox/outbox';
import { Overlays } from '@/providers/screens/overlays';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session, SessionEnded } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { within } from '@/providers/within';
import { type DailyLogEntry, type MyDayRow, myDayRow } from '@/records/attendance/daily-log';

/** A photo that has its name before it is taken. */
export interface NextPhoto {
  named: File;
  take: () => Promise<File | undefined>;
}

/** How long a user waits to hear of an entry, which a poor network may carry for minutes: a time out may be next. */
export const entryPatience = 15_000;
/** How long a user waits until what they have deleted is taken back from the server. Later that goes on by itself. */
const removalPatience = 5000;

type Identity = Pick<DailyLogEntry, 'id' | 'syskey'>;
/** An entry with its day, "yyyyMMdd". */
type Opened = Identity & Pick<DailyLogEntry, 't1'>;

/** The user's entries that have not reached their server, and how they are saved and deleted. The lists are told. */
@Service()
export class DailyLogs {
  private readonly deletions = inject(Deletions);
  private readonly events = inject(Events);
  private readonly network = inject(NetworkProvider);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  readonly box = inject(Outbox).open(entryKind());

  /** The day and the time of what was saved last. */
  readonly latest = this.session.own<InView | undefined>(undefined);

  /** When the server has deleted entries, by their keys. */
  private readonly deleted = this.session.own<ReadonlyMap<number, number>>(new Map());

  private readonly textData = texts({
    checkedIn: ['Checked in successfully', 'ရောက်ရှိကြောင်း မှတ်တမ်းတင်ပြီးပါပြီ'],
  });

  /** The entries that wait on this phone, as a week shows them. */
  readonly unsent = computed(() =>
    this.box.items().map((item): MyDayRow => {
      const { id, key, body, refusal } = item;
      return { ...myDayRow({ ...body, syskey: key, n17: 1 }), id, refusal, standing: this.box.standingOf(item) };
    }),
  );

  /** The entries that the server has taken since it was last asked for a week: nobody must think them lost. */
  savedSince(time = new Date(0)): MyDayRow[] {
    const known = [...this.box.arrived(), ...this.box.items()];
    // A later change of the same entry stands for it.
    const isOutdated = ({ id, key }: Item) => !!key && known.some((one) => one.id > id && `${one.key}` === `${key}`);
    // What was taken in the time to come has a wrong time: the phone's clock was ahead.
    const isSince = ({ id, heldSince = id }: Item) => heldSince > time.getTime() && heldSince <= Date.now();
    const items = this.box.arrived().filter((item) => isSince(item) && !isOutdated(item));
    return items.map(({ id, key, body }) => myDayRow({ ...body, n17: 1, ...(key ? { syskey: key } : { id }) }));
  }

  /** Whether a row is an entry that the user has deleted since the server was last asked for a week. */
  isDeletedSince(row: MyDayRow, time = new Date(0)): boolean {
    return kindOfRow(row) === 'entry' && (this.deleted().get(row.syskey) ?? 0) > time.getTime();
  }

  /** What this phone has of an entry: the row that was opened, or a change of the same entry of the server that waits. */
  find({ id, syskey }: Identity): Item<EntryBody> | undefined {
    const isChange = ({ key }: Item) => !!syskey && String(key) === String(syskey);
    return this.box.find(id ?? 0) ?? this.box.items().find(isChange);
  }

  /**
   * Records a check-in. True once the server has it; the user is told how it stands. Its photo is taken once the check-in
   * lies on the phone, which may end the app behind its camera. Without one nothing is recorded.
   */
  async checkIn(body: EntryBody, callSite: number, photo?: NextPhoto): Promise<boolean> {
    const throwIfGone = this.session.watch();
    const id = await this.box.add({ body, files: photo && [photo.named] });
    const taken = await photo?.take();
    if (taken) await this.box.change(id, body, [taken]);
    else if (photo) await this.box.remove(id);
    // Behind the camera a session may end: what has its photo waits for its user.
    throwIfGone();
    if (photo && !taken) return false;
    const isThere = await within(entryPatience, this.deliver(id, callSite));
    if (isThere === undefined) await this.box.tellWaiting(id);
    return !!isThere;
  }

  /** Brings a check-in that lies on the phone to the server. */
  async deliver(id: number, callSite: number): Promise<boolean> {
    const body = this.box.find(id)?.body;
    const throwIfGone = this.session.watch();
    try {
      const { refusal } = await this.box.deliverAndLook(id);
      if (refusal === undefined) await this.overlays.toast(this.textData().checkedIn);
      else await this.overlays.refusal(refusal);
      return refusal === undefined;
    } catch (failure) {
      await this.overlays.networkFailure(failure, callSite);
      if (!(failure instanceof SessionEnded)) await this.box.tellWaiting(id);
      return false;
    } finally {
      throwIfGone();
      this.tell(body);
    }
  }

  /** Its user wants an entry that rests to be sent after all. */
  async sendAgain(entry: Identity): Promise<void> {
    const { id, body } = this.find(entry) ?? {};
    if (id === undefined) return;
    const throwIfGone = this.session.watch();
    try {
      const { refusal } = await this.box.insist(id);
      if (refusal !== undefined) await this.overlays.refusal(refusal);
    } catch (failure) {
      await this.overlays.networkFailure(failure, 408);
    } finally {
      throwIfGone();
      this.tell(body);
    }
  }

  /** Has the lists read again, and come to what was saved. */
  tell({ t1, t3 }: EntryBody = {}): void {
    if (t1) this.latest.set({ t1, t3 });
    this.events.publish('getdailyloglist');
  }

  /** Deletes an entry wherever it is. False when it stays, which the user is told. */
  async deleteDaily(entry: Opened): Promise<boolean> {
    const { id, syskey } = entry;
    const waiting = this.find(entry);
    if (this.isRefusedChange(entry)) await this.box.undo(waiting!.id);
    else if (!syskey) await this.takeBack(id ?? 0);
    else {
      const hadNetwork = this.network.watch();
      const reply = await this.deleteStored(entry);
      if (!reply?.state) {
        // It may be gone all the same: by another hand, or though the answer got lost.
        if (reply || hadNetwork()) this.tell();
        if (reply) await this.overlays.toast("Can't Delete!");
        return false;
      }
      this.deleted.update((keys) => new Map([...keys, [syskey, Date.now()]]));
      await this.box.forget(syskey);
      if (reply.msgDesc) await this.overlays.toast(reply.msgDesc, 5000);
    }
    this.tell();
    return true;
  }

  /** Deletes what waits on this phone. What may be on the server goes there too, before the lists are read again. */
  private async takeBack(id: number): Promise<void> {
    await this.box.remove(id);
    if (!this.box.find(id)) return;
    const answer = await within(removalPatience, this.box.deliver(id));
    if (answer?.refusal !== undefined) void this.overlays.toast("Can't Delete!");
  }

  /** Deletes what the server holds. When its answer is lost, the entry's week tells whether it is gone. */
  private deleteStored({ syskey, t1 }: Opened) {
    const isGone = async () => {
      const rows = await readWeeksOf(this.server, this.session.user()?.empSK, [t1]);
      return !rows.some((row) => kindOfRow(row) === 'entry' && row.syskey === syskey);
    };
    return this.deletions.delete('serviceAttendance/deleteDailyLog', { syskey }, { isGone, callSite: 296 });
  }

  /** Whether an entry is a change that its server has not accepted: to delete it leaves the entry as it was. */
  isRefusedChange(entry: Identity): boolean {
    return !!entry.syskey && this.find(entry)?.refusal !== undefined;
  }
}
