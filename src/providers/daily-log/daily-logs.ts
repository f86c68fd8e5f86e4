import { HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { StagedFiles } from '@/platform/files/staged-files';
import { Queue } from '@/platform/queue';
import { checkInvalidChar } from '@/providers/daily-log/word-mask';
import { Events } from '@/providers/events';
import { log, settle } from '@/providers/log';
import { Overlays } from '@/providers/screens/overlays';
import { replyValue } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { Session, SessionEnded } from '@/providers/session/session';
import { LocalDatabase } from '@/providers/storage/local-database';
import { StoredFiles } from '@/providers/storage/stored-files';
import { texts } from '@/providers/texts/language';
import { serviceReply } from '@/records/account/session';
import { type DailyLogEntry, type MyDayRow, myDayRow, type SavedEntry } from '@/records/attendance/daily-log';
import { number, record, text } from '@/records/reader';

/** The fields of an unsent entry that the tenant server takes. */
const batchFields = [
  ...['recordStatus', 't1', 't2', 't3', 't4', 't6', 't7', 't8', 't13', 't14', 't15', 't16', 't17', 't18'],
  ...['n1', 'n2', 'n3', 'n5', 'n8', 'n9', 'n10', 'n11', 'n12', 'n13', 'n15', 'n16', 'syskey', 'domain'],
];

/** A server may tell the key of a new entry. */
const saveReply = record({ ...serviceReply.fields, syskey: number });
const badRequest = record({ message: text });

/** An entry on its way. */
export interface Saving {
  entry: SavedEntry;
  /** Those of its photos that were just taken. */
  photos: File[];
  /** The row on this phone that it was opened from. */
  id?: number;
}

type Identity = Pick<DailyLogEntry, 'id' | 'syskey'>;

/**
 * Saves and deletes the entries of the user's daily log, and tells the lists. What can't reach the server may wait on
 * this phone, with its photos, until it can.
 */
@Service()
export class DailyLogs {
  private readonly database = inject(LocalDatabase);
  private readonly events = inject(Events);
  private readonly files = inject(StoredFiles);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly staged = inject(StagedFiles);

  /** One road at a time, so that no entry takes two. */
  private readonly queue = new Queue();
  private readonly arrived = new WeakSet<File>();
  private readonly keptBack = new Set<number>();

  private readonly textData = texts({
    notKept: ['It could not be saved on this phone.', 'ဤဖုန်းတွင် သိမ်း၍ မရပါ။'],
    sent: ['This entry has been sent meanwhile. Please open it again.', 'ဤမှတ်တမ်းကို ပို့ပြီးပါပြီ။ ပြန်ဖွင့်ပြီး ပြင်ဆင်ပါ။'],
  });

  /** The entries that wait on this phone for the signed-in user; none when they cannot be read. */
  async unsent(): Promise<MyDayRow[]> {
    const user = this.session.user();
    if (!user) return [];
    try {
      const rows = await this.database.rows('dailyLog', { state: 0, userSyskey: user.usersyskey });
      return rows.filter(({ domain }) => this.session.isAt(domain)).map(myDayRow);
    } catch (failure) {
      log.info('Unsent daily logs', failure);
      return [];
    }
  }

  /** Leaves a row out of `upload` while the user works on it, until the answer is called. */
  keepBack(id: number): () => void {
    this.keptBack.add(id);
    return () => this.keptBack.delete(id);
  }

  /** Sends an entry after its photos, and answers its key as far as that is known. A refusal has been told. */
  saveDailyLog({ entry, photos, id }: Saving): Promise<number | 'refused' | 'unreachable'> {
    return this.queue.add(async () => {
      const identity = { id, syskey: entry.syskey };
      if (await this.isSentMeanwhile(identity)) return 'refused';
      try {
        if (!(await this.sendPhotos(entry, photos))) {
          await this.overlays.toast('Connection Time Out');
          return 'unreachable';
        }
        const reply = await this.post(masked(entry));
        if (!reply.state) return await this.refuse(reply.msgDesc);
        await settle('A saved daily log stays on the phone', this.forget(identity));
        this.events.publish('getdailyloglist');
        return entry.syskey || reply.syskey;
      } catch (failure) {
        if (failure instanceof SessionEnded) return 'refused';
        return hasStatus(failure, 400) ? this.refuse(badRequest(replyValue(failure.error)).message) : 'unreachable';
      }
    });
  }

  /** Keeps an entry on this phone, in place of what waits of it already. False when that fails, which is told. */
  saveDailyLogOffline({ entry, photos, id }: Saving): Promise<boolean> {
    return this.queue.add(async () => {
      const user = this.session.user();
      if (!user) return false;
      const [row] = await this.rowsOf({ id, syskey: entry.syskey });
      const { n2, n9, n10 } = myDayRow(entry);
      const columns = { ...masked(entry), t10: undefined, n2, n9, n10 };
      const owner = { userId: user.userId, userName: user.userName, userSyskey: user.usersyskey };
      try {
        for (const photo of photos) if (!this.arrived.has(photo)) await this.staged.save(photo);
        if (row) await this.database.update('dailyLog', columns, { id: row.id });
        else {
          const { domain } = this.session.tenant();
          await this.database.insert('dailyLog', [{ ...columns, ...owner, domain, state: 0, n17: 1 }]);
        }
      } catch (failure) {
        log.info('An unsent daily log', failure);
        await this.overlays.toast(this.textData().notKept);
        return false;
      }
      this.events.publish('getdailyloglist');
      return true;
    });
  }

  /** Deletes an entry wherever it is. False when it stays, which the user is told. */
  deleteDaily(entry: Identity): Promise<boolean> {
    return this.queue.add(async () => {
      const { syskey } = entry;
      if (await this.isSentMeanwhile(entry)) return false;
      const reply = syskey
        ? await this.server.read('serviceAttendance/deleteDailyLog', { syskey }, { reply: serviceReply, callSite: 296 })
        : { state: true, msgDesc: '' };
      if (!reply) return false;
      const isGone = reply.state && (await this.forget(entry).catch(() => false));
      this.events.publish('getdailyloglist');
      if (!isGone) await this.overlays.toast("Can't Delete!");
      else if (reply.msgDesc) await this.overlays.toast(reply.msgDesc, 5000);
      return isGone;
    });
  }

  /** Sends what waits on this phone in one request, each entry after its photos. What does not arrive stays. */
  upload(): Promise<void> {
    return settle(
      'The unsent daily logs stay for the next time',
      this.queue.add(() => this.saveOfflineDailyLogToserver()),
    );
  }

  private async saveOfflineDailyLogToserver(): Promise<void> {
    const isThere = this.session.asker();
    const rows: MyDayRow[] = [];
    for (const row of await this.unsent()) {
      if (!this.keptBack.has(row.id!) && (await this.sendPhotos(row))) rows.push(row);
    }
    if (rows.length === 0 || !isThere()) return;
    const datalist = rows.map((row) =>
      Object.fromEntries(Object.entries(row).filter(([f]) => batchFields.includes(f))),
    );
    const batch = { n1: this.session.user()?.empSK, datalist };
    const { state } = await this.server.post('serviceAttendance/saveDailyLogwithBatch', batch, { reply: serviceReply });
    if (!state) return;
    await Promise.all(rows.map(({ id }) => this.database.remove('dailyLog', { id })));
    this.events.publish('getdailyloglist');
  }

  /** The server refuses some texts for what stands before the word "create": it gets one more try without that. */
  private async post(entry: SavedEntry) {
    const send = (t6: string) =>
      this.server.post('serviceAttendance/saveDailyLog', { ...entry, t6 }, { reply: saveReply });
    return send(entry.t6).catch((failure) => {
      const place = entry.t6.indexOf(entry.t6.includes('Create') ? 'Create' : 'create');
      if (!hasStatus(failure, 403) || place <= 0) throw failure;
      return send(entry.t6.slice(0, Math.max(0, place - 2)) + entry.t6.slice(place));
    });
  }

  /** Sends the photos of an entry that are still on this phone. False when one does not arrive. */
  private async sendPhotos({ t17, t18 }: Pick<DailyLogEntry, 't17' | 't18'>, taken: File[] = []): Promise<boolean> {
    const isThere = this.session.asker();
    try {
      for (const name of [t17, t18].filter((name) => name.trim())) {
        const photo = taken.find((file) => file.name === name) ?? (await this.staged.read(name));
        if (!photo || this.arrived.has(photo)) continue;
        await this.files.upload('checkin', photo);
        this.arrived.add(photo);
        await this.staged.remove(name);
      }
    } catch (failure) {
      log.info('The photo of a daily log', failure);
      if (isThere()) return false;
    }
    if (!isThere()) throw new SessionEnded();
    return true;
  }

  /** The rows that wait of an entry: the one that was opened, or a change of the same entry of the server. */
  private async rowsOf({ id, syskey }: Identity): Promise<MyDayRow[]> {
    if (!id && !syskey) return [];
    return (await this.unsent()).filter((row) => row.id === id || (syskey !== 0 && row.syskey === syskey));
  }

  /** A new entry that left while it was opened has a key now which this phone does not know. The user is told. */
  private async isSentMeanwhile(entry: Identity): Promise<boolean> {
    if (!entry.id || entry.syskey || (await this.rowsOf(entry)).length > 0) return false;
    await this.overlays.toast(this.textData().sent, 5000);
    return true;
  }

  private async forget(entry: Identity): Promise<true> {
    for (const { id, t17, t18 } of await this.rowsOf(entry)) {
      await this.database.remove('dailyLog', { id });
      for (const photo of [t17, t18].filter(Boolean)) await this.staged.remove(photo);
    }
    return true;
  }

  private async refuse(words: string): Promise<'refused'> {
    await this.overlays.refusal(words);
    return 'refused';
  }
}

function masked(entry: SavedEntry): SavedEntry {
  return { ...entry, t6: checkInvalidChar(entry.t6) };
}

function hasStatus(failure: unknown, status: number): failure is HttpErrorResponse {
  return failure instanceof HttpErrorResponse && failure.status === status;
}
