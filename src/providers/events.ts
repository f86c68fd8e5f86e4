import { DestroyRef, inject, Service } from '@angular/core';
import { Subject } from 'rxjs';
import type { EmployeeListItem } from '@/records/account/employee';
import type { ConfigListEntry } from '@/records/administration/config-list';
import type { CheckinLocation } from '@/records/attendance/locations';

/** Every event that screens and services tell each other, with its payload. */
export interface AppEvents {
  /** A contact was added from a member's card: the contacts load again. */
  addedContact: void;
  /** True when an employee was assigned to a reporting officer. */
  addedRO: boolean;
  /** The user has tapped the push of a request: an inbox that is open turns to those that wait. */
  approvalpush: void;
  /** A conversation or one of its messages has changed: the list of conversations loads again. */
  'change-message': void;
  /** The input font was chosen. */
  changeLanguage: 'uni' | 'zg';
  /** Chat messages were read or arrived, or ("checkinclear") the user has seen the attendance notices. */
  chatnoti: 'chatnoti' | 'checkinclear';
  /** The user has tapped the push of a message: the key of its conversation, which shows its end. */
  chatpush: number;
  /** The class whose conversation is open has become active (0) or inactive (1). */
  classStatusChange: 0 | 1;
  /** The built-in address of the facilities' controller was stored. */
  cloudurl: string;
  /** The tenant's configuration list has been read. */
  configList: ConfigListEntry[];
  /** A contact was added by their number: the contacts begin again. */
  contactlist: void;
  /** The contacts that show are to be read again. */
  contactlist1: void;
  /** The registered places that the phone has just taken over from the server. */
  downloadloclist: CheckinLocation[];
  /** A colleague was added to the user's own team: the team loads again. */
  employee: void;
  /** The employee whom a new flexible appraisal is about was picked. */
  employeeChange: EmployeeListItem;
  /** Requests of one kind that were decided, by their keys: the inbox drops them at once, and its count those that waited. */
  decided: { kind: object; keys: readonly number[]; haveWaited: boolean };
  'font:change': 'uni' | 'zg';
  /** A correction of the attendance was saved or deleted: its list loads again. */
  getAttlist: void;
  /** A record of an asset was saved or deleted: the list of assets loads again. */
  getAssetModifyList: 'getAssetModifyList';
  /** The new name of the group whose conversation is open. */
  getchanggroupname: string;
  /** A time of the user has reached the server, or was changed or voided: their history loads again. */
  getchecklist: void;
  /** A claim was saved or deleted: its list loads again. */
  getclaimlist: void;
  /** An entry of the daily log was saved or deleted: the lists of weeks load again. */
  getdailyloglist: void;
  /** An early out was saved or deleted: its list loads again. */
  getEarlyOutList: void;
  /** A general request was saved or deleted: its list loads again. */
  getgenerallist: void;
  /** A reference was saved or deleted: its list loads again. */
  getjoblist: void;
  /** A late arrival was saved or deleted: its list loads again. */
  getLateArrivalList: void;
  /** A leave request was saved or deleted: the lists of leave load again. */
  getleavelist: void;
  /** An overtime request was saved or deleted: its list loads again. */
  getovertimelist: void;
  /** A request was saved, decided or deleted: the approval inbox loads again. */
  getPendingData: void;
  /** A registered place was added or changed: the list of places loads again. */
  getlocationlist: void;
  /** The schedule of a reference was saved or deleted: its list loads again. */
  getschedulelist: void;
  /** A travel request was saved or deleted: its list loads again. */
  getTravelList: void;
  /** An unregistered time was given a place: the list of such times loads again. */
  getunreglist: void;
  /** A shift was saved or deleted. */
  globalpolicylist: void;
  /** The holidays have changed. */
  holidaysetuplist: void;
  /** A time of the user was recorded today, as a screen has learned: "In" or "Out", in any case. */
  inoutflag: string;
  'language:change': 'eng' | 'myanmar';
  /** As `cloudurl`, for the local address. */
  localurl: string;
  /** Latitude, comma and longitude of the place that the user has chosen on a map; none when they kept the former. */
  mapdragloc: string | undefined;
  /** An attendance notice arrived: the home screen's data has changed. */
  'noti-resume': void;
  /** An objective, key result, KPI, task or deal was saved: their list loads again. */
  okrchange: 'okrchange';
  /** Notifications were read. */
  'remove-noti': void;
  /** A reservation of that kind was saved or deleted: its list loads again. */
  reservation: 'reservationRoom' | 'reservationCar';
  /** An appraisal was saved. */
  saveAPA: true;
  /** A vote in a survey was saved: the list of surveys loads again. */
  subquestion: true;
  /** A to-do entry was saved or deleted. */
  todolistchange: 'todolistchange';
  /** A training request was saved, decided or deleted: its list loads again. */
  requesttraining: void;
  /** The chat key of the new admin of the group whose conversation is open. */
  transferSyskey: number;
  /** The group whose conversation is open has become a class (1), or is none any more (0). */
  updateClass: 0 | 1;
  /** True when the timetable of a class has changed. */
  updateGroupDetail: boolean;
}

/** The app-wide event bus: an event reaches its listeners before the publisher goes on. */
@Service()
export class Events {
  private readonly published = new Subject<{ name: keyof AppEvents; payload: unknown; about?: number }>();

  /** An event may be about one of several things that are open: it names that by its key. */
  publish<E extends keyof AppEvents>(
    name: E,
    ...[payload, about]: AppEvents[E] extends void ? [] : [AppEvents[E], about?: number]
  ): void {
    this.published.next({ name, payload, about });
  }

  /** Hears an event for as long as the screen or service that asks exists. */
  on<E extends keyof AppEvents>(
    name: E,
    hear: (payload: AppEvents[E], about?: number) => void,
    owner = inject(DestroyRef),
  ): void {
    const listening = this.published.subscribe((event) => {
      if (event.name === name) hear(event.payload as AppEvents[E], event.about);
    });
    owner.onDestroy(() => listening.unsubscribe());
  }
}
