import { inject, Service } from '@angular/core';
import { KeyValueStore, type StoredValues } from '@/platform/storage/key-value-store';
import { Events } from '@/providers/events';
import { Deletions } from '@/providers/forms/deletions';
import type { Saving } from '@/providers/forms/saving';
import type { ListKey } from '@/providers/lists/server-list';
import { texts } from '@/providers/texts/language';
import { Overlays } from '@/providers/screens/overlays';
import type { RequestKind } from '@/providers/requests/request-kind';
import { refusable } from '@/providers/servers/request-server';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { clearReply } from '@/records/account/session';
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
  private readonly deletions = inject(Deletions);
  private readonly events = inject(Events);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  /** When the user has deleted requests, by their names: a server may give a new one the key of a deleted one. */
  private readonly gone = this.session.own<ReadonlyMap<string, number>>(new Map());

  private readonly textData = texts({
    remove: ['Delete request?', 'ဖျက်ရန် သေချာပါသလား?'],
  });

  /** The request that its applicant has saved last, until a list of its kind has turned to it. */
  private saved?: { kind: object; type?: number };

  /** True for a request that the user has deleted since the server was last asked for its list. */
  isGoneSince<R extends Stored>(kind: RequestKind<R>, row: R, time = new Date(0)): boolean {
    return (this.gone().get(nameOf(kind, row)) ?? 0) > time.getTime();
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
    const user = this.session.user()!;
    const send = (body: object) => this.server.change(kind.save.operation, body, { reply: clearReply });
    const isSame = (row: R, body: object) =>
      kind.save.isSame(row, body) && (decision ? kind.row(row).status === decision : !!stored || kind.isOwn(row, user));
    const rows = async (body?: object) => {
      // Words may hide what a colleague has decided.
      const listed = await this.rowsOf(kind, body ? typeOf(body) : type, { isLook: !decision });
      // A server may list the latest alone: what is changed need not be among them, and then stands as it was opened.
      return stored && !listed.some(({ syskey }) => syskey === stored.syskey) ? [...listed, stored] : listed;
    };
    // Where a save sets the status too, one that has arrived explains it.
    const setsStatus = !!decision || !!kind.outcome;
    // A decision that is as it was may have been taken anew since: by whom, tells.
    const madeOf = (row: R) => [outcomeOf(kind, row), decision && kind.row(row).decider].join();
    const isDecided = (now: R, earlier?: object) => !(earlier && setsStatus) && madeOf(now) !== madeOf(stored!);
    const tell = (isSaved: boolean) => {
      // The list turns to what was saved.
      if (isSaved && !decision) this.saved = { kind, type: typeOf(sent) };
      this.tellLists(kind);
    };
    // Whoever has typed something keeps it; there is nothing more to decide about what is decided.
    const telling = { stored, isDecided, endsDecided: !!decision, callSite, tell };
    return !!(await saving.saveRow({ rows, isSame, send }, () => sent, telling));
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
      const isGone = () => this.isUnlisted(kind, record);
      const sent = fields(record, this.session.user()!);
      const reply = await this.deletions.delete(operation, sent, { isGone, callSite });
      if (reply?.state) {
        await this.forget(kind, record);
        this.tellLists(kind);
        return true;
      }
      // It may be gone all the same: by another hand, or though the answer got lost.
      this.events.publish(kind.reloadEvent);
      if (!reply) return false;
      await this.overlays.toast(refusal ?? (reply.msgDesc || "Can't Delete!"));
      return !!closes;
    });
    return !!isDone;
  }

  /** Takes a deleted request out of the lists that show, and of those that are kept for the next time. */
  private async forget<R extends Stored>(kind: RequestKind<R>, record: R): Promise<void> {
    this.gone.update((names) => new Map([...names, [nameOf(kind, record), Date.now()]]));
    const keys: ListKey<R>[] = [...(kind.storeKey ? [kind.storeKey] : []), ...(kind.otherKeys ?? [])];
    for (const key of keys) {
      const kept = (await this.store.get(key)) as R[] | undefined;
      const left = kept?.filter(({ syskey }) => syskey !== record.syskey) as StoredValues[ListKey<R>] | undefined;
      if (left) await this.store.set(key, left);
    }
  }

  /** Whether no list of its kind has a request any more. Where there is one for each type, a record need not name its own. */
  private async isUnlisted<R extends Stored>(kind: RequestKind<R>, record: R): Promise<boolean> {
    const types = kind.filters?.types ?? [''];
    const lists = await Promise.all(types.map((_, type) => this.rowsOf(kind, type)));
    return !lists.flat().some(({ syskey }) => syskey === record.syskey);
  }

  /** All requests of a kind that the user may see. */
  private async rowsOf<R extends Stored>(kind: RequestKind<R>, type?: number, { isLook = true } = {}): Promise<R[]> {
    const { operation, fields = {}, reply, query } = kind.search(undefined, type);
    const asking = { reply: refusable(reply), query, isLook };
    return (await this.server.post(operation, fields, asking)).rows;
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

/** Tells a request from all others that are there: two kinds may have the same key. */
function nameOf<R extends Stored>(kind: RequestKind<R>, { syskey }: R): string {
  return `${kind.save.operation} ${syskey}`;
}

/** The type of a request, where its kind has types. */
function typeOf(record: object): number | undefined {
  return 'type' in record && typeof record.type === 'number' ? record.type : undefined;
}
