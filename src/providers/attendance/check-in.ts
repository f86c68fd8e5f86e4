import { inject, Service } from '@angular/core';
import { format } from 'date-fns';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import type { Fix } from '@/platform/position/position';
import { Attendance, promptPatience } from '@/providers/attendance/attendance';
import { AttendancePhotos } from '@/providers/attendance/attendance-photos';
import { ChatServer } from '@/providers/servers/chat-server';
import {
  type CheckInGroup,
  type CheckInPlace,
  CheckInRecords,
  unknownPlace,
} from '@/providers/attendance/check-in-records';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { CurrentPosition } from '@/providers/places/current-position';
import { texts } from '@/providers/texts/language';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import type { MatchedPlace } from '@/records/locations';
import { list, number, optional, record, text } from '@/records/reader';

type Coordinates = Pick<Fix, 'latitude' | 'longitude'>;

/** The user's chat groups, with key and name; `n4` is 0 for the active ones. */
const groupList = record({ data: list(record({ syskey: number, t2: text, n4: optional(number) })) });

/** Records that the user is here now: for themselves, or with a chat group that meets here. */
@Service()
export class CheckIn {
  private readonly attendance = inject(Attendance);
  private readonly chat = inject(ChatServer);
  private readonly locations = inject(CheckinLocations);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly photos = inject(AttendancePhotos);
  private readonly position = inject(CurrentPosition);
  private readonly records = inject(CheckInRecords);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  private readonly textData = texts({
    ask: ['Check in?', 'ရောက်ရှိမှတ်တမ်း တင်မလား။'],
    alone: [
      'Your position was not found: you can only check in for yourself.',
      'တည်နေရာ ရှာမတွေ့သဖြင့် မိမိတစ်ဦးတည်းအတွက်သာ မှတ်တမ်းတင်နိုင်ပါသည်။',
    ],
  });

  /** Checks the user in, unless an attendance action is under way. */
  async startdaily(): Promise<void> {
    await this.attendance.alone(async () => {
      this.attendance.waitingFor.set('position');
      const found = this.position.find(50_000).catch(() => undefined);
      void found.then(() => this.attendance.waitingFor.set('server'));
      const [groups, fix] = await Promise.all([this.readGroups(), found]);
      if (!fix && groups.length > 0) await this.overlays.toast(this.textData().alone, 5000);
      const group = fix && groups.length > 0 ? await this.getQuickTracking(groups, fix) : undefined;
      const places = fix ? await this.locations.at(fix) : [];
      const place = placeOf(fix, places);
      this.attendance.waitingFor.set(undefined);
      if (group) await this.showPopupToTrack(group, place);
      else await this.presentPopoverCheckInPrompt(place, places);
    });
  }

  /** Asks a member whose group's code was scanned to check in there. The code may name the place. */
  async trackMember(group: CheckInGroup, named?: CheckInPlace): Promise<void> {
    if (!(await this.overlays.confirm(`${group.name} ${this.textData().ask}`))) return;
    const track = async () => {
      const place = named ?? (await this.groupPlace());
      const saved = place && (await this.records.save(place, 406, { n16: group.key }));
      if (saved) await this.records.sendmessage(group, place, group.name);
    };
    await this.overlays.during(track());
  }

  /** The group's place where the phone is. Only the demo tenant does without a position. */
  private async groupPlace(): Promise<CheckInPlace | undefined> {
    const demo = { latitude: 0, longitude: 0 };
    const fix = this.session.atDemoTenant()
      ? await this.position.find().catch(() => demo)
      : await this.position.require();
    return fix && placeOf(fix, await this.locations.at(fix, { n5: 1 }));
  }

  /** The user's active groups; none when they cannot be read. */
  private async readGroups(): Promise<CheckInGroup[]> {
    const fields = { n1: this.session.user()?.n7 };
    const reply = await this.chat.read('serviceChat/readGroupChannel', fields, { reply: groupList });
    const active = reply?.data.filter(({ n4 }) => n4 === 0) ?? [];
    return active.map(({ syskey: key, t2: name }) => ({ key, name }));
  }

  /** The group that meets where the phone is, as the server knows. */
  private async getQuickTracking(groups: CheckInGroup[], { latitude, longitude }: Fix) {
    const fields = { t1: groups.map(({ key }) => key).join(), t2: latitude, t3: longitude };
    const reply = await this.server.read('serviceDailyLog/getQuickTracking', fields, { reply: record({ n1: number }) });
    return groups.find(({ key }) => key === reply?.n1);
  }

  private async showPopupToTrack(group: CheckInGroup, place: CheckInPlace): Promise<void> {
    const prompt = { className: group.name, serverTime: format(new Date(), 'hh:mm a'), ...shown(place) };
    const answer = await this.navigation.dialog('PopoverGroupCheckinPage', prompt, promptPatience);
    if (answer === 'no') return this.openDailyLog(place);
    if (answer !== 'yes') return;
    this.attendance.waitingFor.set('server');
    const saved = await this.records.save(place, 408, { t16: group.name, n16: group.key });
    if (saved) await this.records.sendmessage(group, place, '');
  }

  private async presentPopoverCheckInPrompt(place: CheckInPlace, locdata: MatchedPlace[]): Promise<void> {
    const flag = await this.store.get('checkInPhotoFlag');
    const prompt = { serverTime: format(new Date(), 'h:mm a'), flag, locdata, ...shown(place) };
    const answer = await this.navigation.dialog('PopoverCheckinPage', prompt, promptPatience);
    if (!answer) return;
    const chosen = { ...place, name: answer.locname };
    const photo = answer.checkPhoto ? await this.photos.take('checkin') : undefined;
    if (answer.checkPhoto && !photo) return;
    if (answer.button === 'more') return this.openDailyLog(chosen, photo);
    this.attendance.waitingFor.set('server');
    await this.records.save(chosen, 408, { t6: answer.description, t17: photo?.name ?? '' });
  }

  /** Has the user write a whole entry of their daily log instead. */
  private openDailyLog({ name: locname, latitude, longitude }: CheckInPlace, photo?: File): Promise<void> {
    return this.navigation.pushByName('RequestdailylognewPage', {
      data: '',
      status: 2,
      fromPage: 'home',
      latitude,
      longitude,
      locname,
      photoStatus: photo ? 'MustInclude' : 'Optional',
      photoName: photo?.name ?? '',
      targetPath: photo && URL.createObjectURL(photo),
    });
  }
}

function placeOf(fix: Partial<Coordinates> | undefined, [registered]: MatchedPlace[]): CheckInPlace {
  return { name: registered?.t1 ?? unknownPlace, latitude: fix?.latitude, longitude: fix?.longitude };
}

function shown({ name: locname, latitude: lat, longitude: lng }: CheckInPlace) {
  return { locname, lat, lng };
}
