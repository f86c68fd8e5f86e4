import { DestroyRef, effect, inject } from '@angular/core';
import { DailyLogs, entryPatience } from '@/providers/daily-log/daily-logs';
import { contentOf } from '@/providers/daily-log/entry-kind';
import type { EntryBody, GroupMessage } from '@/providers/daily-log/entry-table';
import { checkInvalidChar } from '@/providers/daily-log/word-mask';
import type { Item } from '@/providers/outbox/item';
import type { Attachment } from '@/providers/requests/attachments';
import { Overlays } from '@/providers/screens/overlays';
import type { Answer } from '@/providers/servers/answers';
import { Session, throwIfEnded } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import type { DailyLogEntry, SavedEntry } from '@/records/attendance/daily-log';

/**
 * What a form saves of its entry, as it lies on this phone. It leaves with `save` alone while the form is open, and by
 * itself once that is closed. What the user has given up goes with the form.
 */
export function keptEntry(opened: () => DailyLogEntry, listed: () => DailyLogEntry | '') {
  const logs = inject(DailyLogs);
  const overlays = inject(Overlays);
  const session = inject(Session);
  const textData = texts({ notKept: ['It could not be saved on this phone.', 'ဤဖုန်းတွင် သိမ်း၍ မရပါ။'] });

  let id: number | undefined;
  let isOpen = true;
  let isGivenUp = false;
  /** What waited of the entry before the form has changed it. */
  let before: { item?: Item<EntryBody> } | undefined;
  /** True once the user has heard that another phone has changed the entry, or has changed it here. */
  let isKnown = false;

  let release: (() => void) | undefined;
  const holdBack = () => {
    if (isOpen && id !== undefined) release ??= logs.box.keepBack(id);
  };
  const letGo = () => {
    release?.();
    release = undefined;
  };

  effect(() => {
    if (id !== undefined) return;
    id = logs.find(opened())?.id;
    holdBack();
  });
  inject(DestroyRef).onDestroy(() => {
    isOpen = false;
    letGo();
    if (id !== undefined && isGivenUp) void putBack(id);
  });

  /** What the user has seen of the entry as its server holds it. A change that waits was made of that. */
  const seen = () => {
    const row = listed();
    if (isKnown || !row || row.refusal !== undefined) return undefined;
    return row.standing ? before?.item?.body.seen : contentOf(row);
  };

  const putBack = (given: number) =>
    before?.item || opened().syskey ? logs.box.undo(given, before?.item) : logs.box.remove(given);

  return {
    /** Brings the entry to its server, and then the message to its chat group. No answer when nobody knows whether it is there. */
    async save(
      entry: SavedEntry,
      [t17, t18]: readonly Attachment[],
      message?: GroupMessage,
    ): Promise<(Answer & { id: number }) | undefined> {
      const { syskey, t1 } = opened();
      const throwIfGone = session.watch();
      before ??= { item: id === undefined ? undefined : logs.box.find(id) };
      isGivenUp = false;
      const movedFrom = syskey && t1 !== entry.t1 ? t1 : undefined;
      const body = { ...entry, t17, t18, t6: checkInvalidChar(entry.t6), movedFrom, message, seen: seen() };
      holdBack();
      if (id !== undefined) await logs.box.change(id, body);
      else {
        id = await logs.box.add({ body, key: syskey || undefined });
        holdBack();
      }
      const telling = setTimeout(() => void logs.box.tellWaiting(id!), entryPatience);
      try {
        const answer = await logs.box.deliverAndLook(id);
        isGivenUp = isOpen && answer.refusal !== undefined;
        isKnown = true;
        if (answer.refusal === undefined) before = undefined;
        return { ...answer, id };
      } catch (failure) {
        throwIfEnded(failure);
        if (logs.box.find(id)?.files.length) await overlays.toast('Connection Time Out');
        return undefined;
      } finally {
        clearTimeout(telling);
        throwIfGone();
        logs.tell(entry);
        // The photos of what has arrived may follow it.
        if (!before) letGo();
      }
    },
    /** The user wants it to wait for the network. False when it can't, which they are told. */
    async keep(): Promise<boolean> {
      const isKept = id === undefined || logs.box.isKept(id);
      if (!isKept) await overlays.toast(textData().notKept);
      return isKept;
    },
    async tellWaiting(): Promise<void> {
      if (id !== undefined) await logs.box.tellWaiting(id);
    },
    giveUp(): void {
      isGivenUp = isOpen;
    },
  };
}
