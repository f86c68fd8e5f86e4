import { inject, Service } from '@angular/core';
import { format } from 'date-fns';
import { type Fix, rounded } from '@/platform/position/position';
import { ChatServer } from '@/providers/servers/chat-server';
import { DailyLogs, type NextPhoto } from '@/providers/daily-log/daily-logs';
import type { EntryBody, GroupMessage } from '@/providers/daily-log/entry-table';
import { Global } from '@/providers/global';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { paddedTimeOf, recordDayOf, shownTimeOf } from '@/providers/texts/time-texts';
import type { SavedEntry } from '@/records/attendance/daily-log';
import { list, number, optional, record, text } from '@/records/reader';

/** Where a check-in is made. */
export interface CheckInPlace {
  name: string;
  latitude?: number;
  longitude?: number;
}

/** A chat group that people check in to. */
export interface CheckInGroup {
  key: number;
  name: string;
}

/** The name of every place that is not registered. */
export const unknownPlace = 'Unknown Location';

/** Where the phone is: at the first of the registered places around it, or else at its bare position. */
export function placeAt(fix: Fix, registered: readonly { t1: string }[]): Required<CheckInPlace> {
  const { latitude, longitude } = rounded(fix);
  const name = latitude && longitude ? (registered.at(0)?.t1 ?? `${latitude},${longitude}`) : unknownPlace;
  return { name, latitude, longitude };
}

/** The user's chat groups, with key and name; `n4` is 0 for the active ones. */
const groupList = record({ data: list(record({ syskey: number, t2: text, n4: optional(number) })) });

/** Records check-ins, which are daily-log entries that say where the user is now, and tells chat groups of theirs. */
@Service()
export class CheckInRecords {
  private readonly chat = inject(ChatServer);
  private readonly global = inject(Global);
  private readonly logs = inject(DailyLogs);
  private readonly session = inject(Session);

  /**
   * Said when a check-in is recorded and the message to its group is not sent, or nobody knows whether it is: nobody must
   * record the check-in again.
   */
  readonly unheard = texts({
    words: [
      'The check-in is recorded. Only the group has not been told.',
      'ရောက်ရှိကြောင်း မှတ်တမ်းတင်ပြီးပါပြီ။ အဖွဲ့ကိုသာ အကြောင်းမကြားရသေးပါ။',
    ],
    unknown: [
      'The check-in is recorded. The group may have been told: please look in its conversation.',
      'ရောက်ရှိကြောင်း မှတ်တမ်းတင်ပြီးပါပြီ။ အဖွဲ့ကို အကြောင်းကြားပြီး ဖြစ်နိုင်ပါသည်။ ၎င်း၏ ဆွေးနွေးခြင်းတွင် ကြည့်ပါ။',
    ],
  });

  /** The user's active groups; nothing when they cannot be read. */
  async readGroups(): Promise<CheckInGroup[] | undefined> {
    return (await this.readAllGroups())?.filter(({ isActive }) => isActive);
  }

  /** The user's groups with those that are over; nothing when they cannot be read. */
  async readAllGroups(): Promise<(CheckInGroup & { isActive: boolean })[] | undefined> {
    const n1 = this.session.user()?.n7;
    // Who has no account for chat has no groups, and often no way to its server.
    if (!n1) return [];
    const reply = await this.chat.readOrTell('serviceChat/readGroupChannel', { n1 }, { reply: groupList });
    return reply?.data.map(({ syskey: key, t2: name, n4 }) => ({ key, name, isActive: n4 === 0 }));
  }

  /** Tells the user how the check-in stands, and the caller whether it was recorded. The fields given last win. */
  save(place: CheckInPlace, callSite: number, fields: EntryBody = {}, photo?: NextPhoto): Promise<boolean> {
    return this.logs.checkIn({ ...this.entry(place), t17: '', ...fields }, callSite, photo);
  }

  /** What the conversation of a group gets of a check-in there. */
  groupMessage({ key, name }: CheckInGroup, place: CheckInPlace, groupName: string, callSite = 405): GroupMessage {
    const fields = { ...this.message(key, place), t2: name || place.name, groupName };
    return { fields, failure: { callSite, ...this.unheard() } };
  }

  /** What the conversation of its class group gets of an entry of the daily log. */
  entryMessage({ t6, t7, t13, t14, t15, n16 }: SavedEntry, here: CheckInPlace): GroupMessage {
    const t19 = (t14 || t13).replace(/^\d:/, '0$&');
    const fields = { ...this.message(n16, { ...here, name: t15 || t7 }), t2: t6, t19, groupName: n16 };
    return { fields, failure: { callSite: 294, ...this.unheard() } };
  }

  /** What every check-in that is saved now holds. */
  entry({ name, latitude, longitude }: CheckInPlace): EntryBody {
    const now = new Date();
    const day = recordDayOf(now);
    const time = shownTimeOf(now);
    return {
      recordStatus: 1,
      t1: day,
      t2: day,
      t3: time,
      t4: '',
      t6: '',
      t7: name,
      n1: this.session.user()?.empSK,
      n6: 0,
      n5: 1,
      n2: '',
      n3: 0,
      syskey: 0,
      t8: '',
      t13: time,
      t14: '',
      t15: name,
      n9: latitude ?? null,
      n10: longitude ?? null,
      n11: 0,
      n12: 0,
      n13: 0,
      t16: '',
      n15: 2,
      n16: 0,
    };
  }

  /** What every message that tells a group of a check-in holds. */
  message(key: number, place: CheckInPlace) {
    const { t1, n7 } = this.session.user()!;
    const now = new Date();
    return {
      t3: '',
      t4: t1,
      t5: n7,
      t6: '',
      t9: n7,
      t11: format(now, 'yyyyMMdd hh:mm:ss'),
      n1: 0,
      t12: this.global.appType,
      isGroup: 1,
      n20: key,
      userSyskey: n7,
      t16: messagePlace(place),
      t17: '',
      t19: paddedTimeOf(now),
      t20: 2,
      t13: '',
      t14: '',
      t21: -1,
    };
  }
}

/** A place as messages carry it: its name and, unless that is unknown or a position itself, where it is. */
function messagePlace({ name, latitude = 0, longitude = 0 }: CheckInPlace): string {
  if (name === unknownPlace) return `${name}&0,0`;
  return `${name}&${name.includes(',') ? name : `${latitude},${longitude}`}`;
}
