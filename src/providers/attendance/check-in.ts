import { inject, Service } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import type { Fix, PositionFailure } from '@/platform/position/position';
import { Attendance, promptPatience } from '@/providers/attendance/attendance';
import { AttendancePhotos } from '@/providers/attendance/attendance-photos';
import {
  type CheckInGroup,
  type CheckInPlace,
  CheckInRecords,
  unknownPlace,
} from '@/providers/attendance/check-in-records';
import { typedHere } from '@/providers/attendance/typed-here';
import { CheckinLocations } from '@/providers/places/checkin-locations';
import { CurrentPosition } from '@/providers/places/current-position';
import { texts } from '@/providers/texts/language';
import { isUnanswered, Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';
import { Session, throwIfEnded } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { paddedTimeOf, shownTimeOf } from '@/providers/texts/time-texts';
import { within } from '@/providers/within';
import type { MatchedPlace } from '@/records/attendance/locations';
import { number, record } from '@/records/reader';

type Coordinates = Pick<Fix, 'latitude' | 'longitude'>;

/** What differs between the screens that begin a check-in. */
interface Opener {
  /** The numbers in the network-failure toast: of the check-in, and of the message to its group. */
  saveSite: number;
  messageSite: number;
  /** How long the prompt of a check-in for oneself waits; without it, until it is answered. */
  patience?: number;
  /** Of several places the first is taken, and none is offered to choose. */
  onePlace?: boolean;
}

/** How long a check-in waits to hear of chat groups: without an answer it is for the user alone. */
const groupPatience = 5000;

const home: Opener = { saveSite: 408, messageSite: 405, patience: promptPatience };

/** Records that the user is here now: for themselves, or with a chat group that meets here. */
@Service()
export class CheckIn {
  private readonly attendance = inject(Attendance);
  private readonly locations = inject(CheckinLocations);
  private readonly navigation = inject(Navigation);
  private readonly overlays = inject(Overlays);
  private readonly photos = inject(AttendancePhotos);
  private readonly position = inject(CurrentPosition);
  private readonly records = inject(CheckInRecords);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  /** The details of a check-in that was not recorded. */
  private readonly typed = typedHere(this.session);

  private readonly textData = texts({
    ask: ['Check in?', 'ရောက်ရှိမှတ်တမ်း တင်မလား။'],
    alone: [
      'Your position was not found: you can only check in for yourself.',
      'တည်နေရာ ရှာမတွေ့သဖြင့် မိမိတစ်ဦးတည်းအတွက်သာ မှတ်တမ်းတင်နိုင်ပါသည်။',
    ],
    unread: [
      'Your groups could not be read: you only check in for yourself.',
      'အဖွဲ့များကို ဖတ်၍ မရသဖြင့် မိမိတစ်ဦးတည်းအတွက်သာ မှတ်တမ်းတင်ပါမည်။',
    ],
  });

  /** Checks the user in, unless an attendance action is under way. */
  async startdaily(opener = home): Promise<void> {
    const throwIfGone = this.session.watch();
    await this.attendance.alone(async () => {
      this.attendance.waitingFor.set('position');
      const explain = (failure: PositionFailure) => {
        throwIfEnded(failure);
        void this.position.explain(failure);
        return undefined;
      };
      const found = this.position.find(50_000).catch(explain);
      void found.then(() => this.attendance.waitingFor.set('server'));
      const [groups, fix] = await Promise.all([within(groupPatience, this.records.readGroups()), found]);
      const here = fix && groups?.length ? await within(groupPatience, this.getQuickTracking(groups, fix)) : undefined;
      throwIfGone();
      const group = groups?.find(({ key }) => key === here);
      const { alone, unread } = this.textData();
      if (!fix && groups?.length) await this.overlays.toast(alone, 5000);
      else if (fix && groups?.length !== 0 && here === undefined) await this.overlays.toast(unread, 5000);
      const places = fix ? await this.locations.at(fix) : [];
      const place = placeOf(fix, places);
      throwIfGone();
      this.attendance.waitingFor.set(undefined);
      if (!(await this.attendance.meet('checkIn'))) return;
      if (group) await this.showPopupToTrack(group, place, opener);
      else await this.presentPopoverCheckInPrompt(place, opener.onePlace ? places.slice(0, 1) : places, opener);
    });
  }

  /** Asks a member whose group's code was scanned to check in there. The code may name the place. */
  async trackMember(group: CheckInGroup, named?: CheckInPlace): Promise<void> {
    const agreed = await this.overlays.confirm(`${group.name} ${this.textData().ask}`);
    if (agreed === undefined) return this.attendance.tellNotRecorded('checkIn');
    if (!agreed) return;
    const track = async () => {
      const place = named ?? (await this.groupPlace());
      if (!place) return;
      const message = this.records.groupMessage(group, place, group.name);
      await this.records.save(place, 406, { n16: group.key, message });
    };
    await this.overlays.during(track());
  }

  /** The group's place where the phone is. Only the demo tenant does without a position. */
  private async groupPlace(): Promise<CheckInPlace | undefined> {
    const demo = { latitude: 0, longitude: 0 };
    const fix = this.session.atDemoTenant()
      ? ((await this.position.find().catch(throwIfEnded)) ?? demo)
      : await this.position.require();
    return fix && placeOf(fix, await this.locations.at(fix, { n5: 1 }));
  }

  /** The key of the group that meets where the phone is, or 0; nothing when the server does not say. */
  private async getQuickTracking(groups: CheckInGroup[], { latitude, longitude }: Fix): Promise<number | undefined> {
    const fields = { t1: groups.map(({ key }) => key).join(), t2: latitude, t3: longitude };
    const asking = { reply: record({ n1: number }) };
    return (await this.server.read('serviceDailyLog/getQuickTracking', fields, asking))?.n1;
  }

  private async showPopupToTrack(group: CheckInGroup, place: CheckInPlace, opener: Opener): Promise<void> {
    const prompt = { className: group.name, serverTime: paddedTimeOf(new Date()), ...shown(place) };
    const answer = await this.navigation.dialog('PopoverGroupCheckinPage', prompt, promptPatience);
    if (answer === 'no') return this.openDailyLog(place);
    if (isUnanswered(answer)) return this.attendance.tellNotRecorded('checkIn');
    this.attendance.waitingFor.set('server');
    const message = this.records.groupMessage(group, place, '', opener.messageSite);
    await this.records.save(place, opener.saveSite, { t16: group.name, n16: group.key, message });
  }

  private async presentPopoverCheckInPrompt(
    place: CheckInPlace,
    locdata: MatchedPlace[],
    opener: Opener,
  ): Promise<void> {
    const flag = await this.store.get('checkInPhotoFlag');
    const prompt = { serverTime: shownTimeOf(new Date()), typed: this.typed.at(place), flag, locdata, ...shown(place) };
    const answer = await this.navigation.dialog('PopoverCheckinPage', prompt, opener.patience);
    if (isUnanswered(answer)) {
      if (answer) this.typed.keep(answer.unfinished, place);
      return this.attendance.tellNotRecorded('checkIn');
    }
    this.typed.forget();
    if (answer === 'cancel') return;
    const chosen = { ...place, name: answer.locname };
    const named = answer.checkPhoto ? this.photos.next() : undefined;
    const take = async () => {
      const photo = await this.photos.takeAs(named!);
      if (!photo) this.typed.keep(answer.description, place);
      return photo;
    };
    if (answer.button === 'more') {
      const photo = named && (await take());
      if (photo || !named) await this.openDailyLog(chosen, { photo, details: answer.description });
      return;
    }
    this.attendance.waitingFor.set('server');
    const fields = { t6: answer.description, t17: named?.name ?? '' };
    await this.records.save(chosen, opener.saveSite, fields, named && { named, take });
  }

  /** Has the user write a whole entry of their daily log instead. */
  private openDailyLog(
    { name: locname, latitude, longitude }: CheckInPlace,
    { photo, details = '' }: { photo?: File; details?: string } = {},
  ): Promise<void> {
    return this.navigation.push('RequestdailylognewPage', {
      data: '',
      status: 2,
      fromPage: 'home',
      latitude,
      longitude,
      locname,
      details,
      photoStatus: photo ? 'MustInclude' : 'Optional',
      photoName: photo?.name ?? '',
      photo,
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
