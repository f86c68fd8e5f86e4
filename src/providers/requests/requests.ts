import { inject, Service } from '@angular/core';
import { KeyValueStore, type StoredValues } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import type { Saving } from '@/providers/forms/saving';
import type { ListKey } from '@/providers/lists/server-list';
import { texts } from '@/providers/texts/language';
import { Overlays } from '@/providers/screens/overlays';
import type { RequestKind } from '@/providers/requests/request-kind';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { clearReply, serviceReply } from '@/records/account/session';
import type { RequestStatus } from '@/records/requests/request';

interface Stored {
  syskey: number;
}

/** What a form has in hand beside the record that it sends. */
interface Change<R> {
  /** The request as the form was opened with it; none for a new one. */
  stored?: R;
  /** The type that it was listed under, where its kind has types. */
  type?: number;
  /** What a decision makes of it. */
  decision?: RequestStatus;
  callSite?: number;
}

/** Saves and deletes requests of every kind, and tells the lists that show them. */
@Service()
export class Requests {
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  /** The requests that the user has seen: none of them can be what is being made. */
  private readonly seen = this.session.own<ReadonlySet<string>>(new Set());
  /** Those that they have deleted. */
  private readonly gone = this.session.own<ReadonlySet<string>>(new Set());

  private readonly textData = texts({
    remove: ['Delete request?', 'ဖျက်ရန် သေချာပါသလား?'],
    outdated: ['The request has been decided meanwhile.', 'ဤတောင်းဆိုချက်ကို ဆုံးဖြတ်ပြီးဖြစ်ပါသည်။'],
  });

  /** The request that its applicant has saved last, until a list of its kind has turned to it. */
  private saved?: { kind: object; type?: number };

  /** Remembers what a list shows. */
  see<R extends Stored>(kind: RequestKind<R>, rows: readonly R[]): void {
    this.seen.update((names) => new Set([...names, ...rows.map((row) => nameOf(kind, row))]));
  }

  /** True for a request that the user has deleted, which a list may still have as long as it gets no answer. */
  isGone<R extends Stored>(kind: RequestKind<R>, row: R): boolean {
    return this.gone().has(nameOf(kind, row));
  }

  /**
   * Sends a new, a changed or a decided request. True when its form has nothing more to do; the user has been told how
   * the request stands.
   */
  async save<R extends Stored>(
    kind: RequestKind<R>,
    sent: object,
    saving: Saving,
    { stored, type = typeOf(sent), decision, callSite = kind.save.callSite }: Change<R> = {},
  ): Promise<boolean> {
    let now: R | undefined;
    if (stored) {
      const rows = await this.rowsOf(kind, type, callSite);
      if (!rows) return false;
      now = rows.find(({ syskey }) => syskey === stored.syskey);
      // After a lost answer it may be this user's own doing.
      const isOwn = saving.isOpen && !!now && (!!kind.outcome || kind.row(now).status === decision);
      if (now && !isOwn && outcomeOf(kind, now) !== outcomeOf(kind, stored)) return this.leaveAlone(kind);
    }
    const send = (body: object) => this.server.post(kind.save.operation, body, { reply: clearReply });
    const look = (body: object) => this.isThere(kind, body, now ?? stored, decision);
    if (!(await saving.save(sent, { send, look }, { callSite, isChange: !!stored }))) {
      // What is refused may have been deleted on another phone.
      if (stored && !saving.isOpen) this.events.publish(kind.reloadEvent);
      return false;
    }
    if (!decision) this.saved = { kind, type: typeOf(sent) };
    this.tellLists(kind);
    return true;
  }

  /** Tells a list once that the user has made or changed a request of its kind, and of which type that is. */
  takeSaved(kind: object): { type?: number } | undefined {
    const saved = this.saved?.kind === kind ? this.saved : undefined;
    if (saved) this.saved = undefined;
    return saved;
  }

  /** Deletes a request if the user means it. True when its form has nothing more to do; a refusal is told. */
  async remove<R extends Stored>(
    kind: RequestKind<R>,
    record: R,
    place: 'list' | 'form',
    saving: Saving,
  ): Promise<boolean> {
    if (saving.isBusy() || !(await this.overlays.confirm(this.textData().remove))) return false;
    const { operation, fields } = kind.remove;
    const { callSite, refusal, closes } = kind.remove[place];
    const isDone = await saving.run(async () => {
      const asking = { reply: serviceReply, callSite };
      const reply = await this.server.read(operation, fields(record, this.session.user()!), asking);
      if (!reply) return false;
      if (reply.state) {
        await this.forget(kind, record);
        this.tellLists(kind);
        return true;
      }
      // It may be gone already.
      this.events.publish(kind.reloadEvent);
      await this.overlays.toast(refusal ?? (reply.msgDesc || "Can't Delete!"));
      return !!closes;
    });
    return !!isDone;
  }

  /** Takes a deleted request out of the lists that show, and of those that are kept for the next time. */
  private async forget<R extends Stored>(kind: RequestKind<R>, record: R): Promise<void> {
    this.gone.update((names) => new Set([...names, nameOf(kind, record)]));
    const keys: ListKey<R>[] = [...(kind.storeKey ? [kind.storeKey] : []), ...(kind.otherKeys ?? [])];
    for (const key of keys) {
      const kept = (await this.store.get(key)) as R[] | undefined;
      const left = kept?.filter(({ syskey }) => syskey !== record.syskey) as StoredValues[ListKey<R>] | undefined;
      if (left) await this.store.set(key, left);
    }
  }

  /** Somebody has decided a request since its form was opened: that is not overwritten. */
  private async leaveAlone<R extends Stored>(kind: RequestKind<R>): Promise<true> {
    this.tellLists(kind);
    await this.overlays.toast(this.textData().outdated, 5000);
    return true;
  }

  private async isThere<R extends Stored>(
    kind: RequestKind<R>,
    sent: object,
    before?: R,
    decision?: RequestStatus,
  ): Promise<boolean> {
    const user = this.session.user()!;
    const canBe = (row: R) => {
      if (!before) return kind.isOwn(row, user) && !this.seen().has(nameOf(kind, row));
      if (row.syskey !== before.syskey) return false;
      // A change of what `isSame` leaves out must not pass for saved.
      return decision ? kind.row(row).status === decision : JSON.stringify(row) !== JSON.stringify(before);
    };
    const rows = await this.rowsOf(kind, typeOf(sent));
    if (!rows) throw new Error('Nobody knows whether the request is there');
    return rows.some((row) => canBe(row) && kind.save.isSame(row, sent));
  }

  /** All requests of a kind that the user may see; nothing when they can't be read, which a `callSite` has told. */
  private async rowsOf<R extends Stored>(
    kind: RequestKind<R>,
    type?: number,
    callSite?: number,
  ): Promise<R[] | undefined> {
    const { operation, fields = {}, reply, query } = kind.search(undefined, type);
    const asking = { reply, query, callSite };
    const answer = callSite
      ? this.server.readOrTell(operation, fields, asking)
      : this.server.readRows(operation, fields, asking);
    return (await answer)?.rows;
  }

  private tellLists<R extends object>(kind: RequestKind<R>): void {
    this.events.publish(kind.reloadEvent);
    if (kind.isInInbox) this.events.publish('getPendingData');
  }
}

/** What others have made of a request. */
function outcomeOf<R extends Stored>(kind: RequestKind<R>, record: R): string | undefined {
  return kind.outcome ? kind.outcome(record) : kind.row(record).status;
}

/** Tells a request from all others: two kinds may have the same key. */
function nameOf<R extends Stored>(kind: RequestKind<R>, { syskey }: R): string {
  return `${kind.save.operation} ${syskey}`;
}

/** The type of a request, where its kind has types. */
function typeOf(record: object): number | undefined {
  return 'type' in record && typeof record.type === 'number' ? record.type : undefined;
}
