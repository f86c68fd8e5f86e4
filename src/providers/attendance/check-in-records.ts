import { inject, Service } from '@angular/core';
import { format } from 'date-fns';
import { ChatServer } from '@/providers/servers/chat-server';
import { Global } from '@/providers/global';
import { texts } from '@/providers/texts/language';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { anything } from '@/records/reader';
import { serviceReply } from '@/records/session';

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

/** Records check-ins, which are daily-log entries that say where the user is now, and tells chat groups of theirs. */
@Service()
export class CheckInRecords {
  private readonly chat = inject(ChatServer);
  private readonly global = inject(Global);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);

  private readonly textData = texts({ done: ['Checked in successfully', 'ရောက်ရှိကြောင်း မှတ်တမ်းတင်ပြီးပါပြီ'] });

  /** Tells the user whether the check-in was recorded, and the caller too. The fields given last win. */
  async save({ name, latitude, longitude }: CheckInPlace, callSite: number, fields: object = {}): Promise<boolean> {
    const now = new Date();
    const day = format(now, 'yyyyMMdd');
    const time = format(now, 'h:mm a');
    const entry = {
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
      t17: '',
      ...fields,
    };
    const reply = await this.server.ask('serviceAttendance/saveDailyLog', entry, { reply: serviceReply, callSite });
    if (reply) await this.overlays.toast(this.textData().done);
    return !!reply;
  }

  /** Posts a check-in into the conversation of its group. */
  async sendmessage({ key, name }: CheckInGroup, place: CheckInPlace, groupName: string): Promise<void> {
    const { t1, n7 } = this.session.user()!;
    const now = new Date();
    const message = {
      t2: name,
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
      groupName,
      userSyskey: n7,
      t16: messagePlace(place),
      t17: '',
      t19: format(now, 'hh:mm a'),
      t20: 2,
      t13: '',
      t14: '',
      t21: -1,
    };
    await this.chat.read('serviceChat/sendMessage1', message, { reply: anything, callSite: 405 });
  }
}

/** A place as messages carry it: its name and, unless that is unknown or a position itself, where it is. */
function messagePlace({ name, latitude, longitude }: CheckInPlace): string {
  if (name === unknownPlace) return `${name}&0,0`;
  return `${name}&${name.includes(',') ? name : `${latitude},${longitude}`}`;
}
