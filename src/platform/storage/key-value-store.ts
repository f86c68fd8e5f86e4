import { inject, Service } from '@angular/core';
import { Preferences } from '@capacitor/preferences';
import { breath } from '@/platform/breath';
import { isPhone, platformName } from '@/platform/phone';
import { Queue } from '@/platform/queue';
import { Setbacks } from '@/platform/setbacks';
import type { EmployeeProfile } from '@/records/account/account';
import type { TenantAddress, UserData } from '@/records/account/session';
import type { ReportingOfficerEntry, RosterDayEntry } from '@/records/administration/administration';
import type { ConfigListEntry } from '@/records/administration/config-list';
import type { ChartCopyKey, DashboardChartEntry } from '@/records/administration/dashboard';
import type { HolidayEntry } from '@/records/administration/holiday';
import type { InOutRecord, NextAction } from '@/records/attendance/attendance';
import type { MyDayRow } from '@/records/attendance/daily-log';
import type { CheckinLocation, LocationType } from '@/records/attendance/locations';
import type { QrDisplaySettings } from '@/records/attendance/qr';
import type { CheckSummaryCounts, OfficerCounts, SummaryList, SummaryListKey } from '@/records/attendance/summaries';
import type { ChatChannel } from '@/records/chat/chat';
import type { ReportDay } from '@/records/chat/group-tracking';
import type { FooterRows } from '@/records/home/home';
import type { Menu, MenuItem, MenuRow } from '@/records/home/menu';
import type { Notification } from '@/records/home/notification';
import type { OrderDocument, PublicDocumentFile } from '@/records/learning/document';
import type { FeedbackClass, FeedbackQuestionCopy } from '@/records/learning/feedback';
import type { AttApproval } from '@/records/requests/correction';
import type { GeneralRequest } from '@/records/requests/general';
import type { LeaveBalance, LeaveRow } from '@/records/requests/leave';
import type { OvertimeRow } from '@/records/requests/overtime';
import type { TrainingRequest } from '@/records/requests/training';

/** Where the server lets a file be had for a while, and when it has said so; no address for a file that it does not know. */
export interface SignedAddress {
  address?: string;
  since: number;
}

/** Every key the app stores, with the type of its value. */
export interface StoredValues extends Record<ChartCopyKey, object[]>, Record<SummaryListKey, SummaryList> {
  /** The last replies about somebody's absences and, as `lateList`, late days, for other programs. */
  absentList: object;
  /** The menus behind My Office and behind its requests and approvals, as last received. */
  approvalmenu: Menu;
  approvalNotiCount: number;
  /** A flag of the tenant's for other programs, as it came. */
  apaFlag: unknown;
  /** Attendance notices that the user has not seen. */
  attnoti: number;
  /** The group whose day report was opened last, for the report's tabs. */
  chatData: ChatChannel;
  /** The list of conversations, as last received. */
  chatListoffline: ChatChannel[];
  /** 1 when the user wants no more warnings that the calendar cannot be read. */
  checkedStatus: number;
  /** The folders of check-in and of time in/out photos on the file store. */
  checkinlink: string;
  /** Holds its own name after the tap on an attendance notice, until the home screen has opened the attendance. */
  checkinoutnoti: string;
  /** Whether a check-in may have a photo. */
  checkInPhotoFlag: boolean;
  /** The day's counts of all organisations, as last received. */
  checksummaryNS: CheckSummaryCounts;
  /** The tenant code that the user gave with a server address. */
  chkdomain: string;
  claimNS: OvertimeRow[];
  /** The base address of the facilities' controller; `localurl` is the local one. */
  cloudurl: string;
  /** The tenant's configuration list as last read. */
  configList: ConfigListEntry[];
  /** The user's week, as last received. */
  dailyreportoffline: MyDayRow[];
  /** The key of the home tile that leads to the dashboard, for other programs. */
  dashboardsyskey: number | undefined;
  /** The dashboard's charts, each with the user's switch. */
  dashboardConfig: DashboardChartEntry[];
  firstlogin: boolean;
  footerMenuList: FooterRows;
  holidaylistdata: HolidayEntry[];
  /** The requests to correct incomplete records, as last received. */
  incomAndUnregNS: AttApproval[];
  /** The next attendance action. */
  inoutStatus: NextAction;
  /** The input font. */
  inputLanguage: 'uni' | 'zg';
  ipaddress: TenantAddress;
  language: 'eng' | 'myanmar';
  /** The last time in or out that was made with this phone. */
  lastinout: InOutRecord;
  lateList: object;
  leavelistWithStatus: LeaveRow[];
  /** What the user has of each type of leave. */
  leavesummarydata: LeaveBalance[];
  localurl: string;
  /** The last answer that listed registered places, for other programs. */
  locationall: { dataList: CheckinLocation[] };
  /** The administrator's whole list of registered places. */
  locationlistdata1: CheckinLocation[];
  menulist: unknown[];
  menulistdata: MenuRow[];
  mydayfooter: MenuItem[];
  myofficemenu: Menu;
  /** The footer of a member's details. */
  myteammenu: Menu;
  /** The keys of the home tiles that lead to the team and to My Office. */
  myteamsys: number | undefined;
  officeSys: number | undefined;
  /** The first page of the notifications, as last received. */
  offlinenotilist: Notification[];
  orderlink: string;
  /** The tenant's regulations, as last received. */
  orderlist: OrderDocument[];
  overtimeList: OvertimeRow[];
  /** Which of two home tiles was opened last, for other programs. */
  pageName: 'AttendTrackingTabPage' | 'PayslipotpPage';
  payrolldynamic: string;
  photoOrder: string;
  /** The user's own record as last read. */
  profiledata1: EmployeeProfile;
  /** The files of the tenant's other documents, as last received. */
  publiclist: PublicDocumentFile[];
  /** Where pushes to this phone go, and which user's they are. */
  pushAddress: { token: string; user: string };
  /** The push topics that this phone hears. */
  pushTopics: string[];
  qrData: QrDisplaySettings;
  /** The day whose report was opened last, for the report's tabs. */
  report: ReportDay;
  /** The types of places that narrow a team down. */
  readType: { datalist: LocationType[] };
  requestfeedbacklist: FeedbackClass[];
  requestfeedbackque: FeedbackQuestionCopy[];
  requestmenu: Menu;
  /** The general requests, as last received. */
  requestNS: GeneralRequest[];
  /** The day's counts of the user's own team, as last received. */
  roSummary: OfficerCounts;
  searchLeavetaken: LeaveRow[];
  searchLeavetakenwp: LeaveRow[];
  searchRO: ReportingOfficerEntry[];
  /** The signed addresses of people's photos, each by the form and name of its file. */
  signedFaces: (readonly [file: string, signed: SignedAddress])[];
  /** The pushes whose taps were answered last, the latest first. An older version has left one alone. */
  tappedPush: string | string[];
  textFont: 'uni' | 'zg';
  theme: string;
  timeinlink: string;
  /** Whether a time in or out may have a photo. */
  timeInPhotoFlag: boolean;
  trainingNS: TrainingRequest[];
  userData: UserData;
  workinghourdata: RosterDayEntry[];
}
export type StoredKey = keyof StoredValues;

/** What a server has said, and when. */
export interface Copy<T> {
  value: T;
  asOf?: Date;
}

/** What lies in the phone's secure storage: the session opens everything that the user may see. */
const secret: readonly StoredKey[] = ['userData'];

/** What belongs to the phone and outlives a sign-out; everything else belongs to the user and goes with them. */
const ofThePhone: readonly StoredKey[] = [
  'checkedStatus',
  'chkdomain',
  'cloudurl',
  // Which charts are off: sessions end often, and each chart costs a request.
  'dashboardConfig',
  'firstlogin',
  'inputLanguage',
  'ipaddress',
  'language',
  'localurl',
  'pushAddress',
  'pushTopics',
  'qrData',
  'tappedPush',
  'textFont',
  'theme',
];

/** What goes on after the update from an older version. Its copies of lists look otherwise, and the servers tell them anew. */
const outliveUpdate: readonly StoredKey[] = [
  ...ofThePhone,
  'approvalmenu',
  'checkinlink',
  'checkInPhotoFlag',
  'footerMenuList',
  'inoutStatus',
  'menulistdata',
  'mydayfooter',
  'myofficemenu',
  'myteammenu',
  'myteamsys',
  'officeSys',
  'profiledata1',
  'requestmenu',
  'timeinlink',
  'timeInPhotoFlag',
  'userData',
];

/**
 * What the app keeps on the phone between runs, by key. Reads and writes take effect in the order they are asked for. A
 * phone that is full goes on with what it was given, until the app ends.
 */
@Service()
export class KeyValueStore {
  private readonly setbacks = inject(Setbacks);
  private readonly queue = new Queue();
  /** What the phone has not taken. */
  private readonly unkept = new Map<string, string>();

  constructor() {
    if (isPhone) void this.queue.add(takeOver);
  }

  /** What cannot be read is missing: a phone that was restored from a copy has lost the key of its secure storage. */
  get<K extends StoredKey>(key: K): Promise<StoredValues[K] | undefined> {
    return this.queue.add(async () => {
      try {
        const text = this.unkept.get(key) ?? (await drawerOf(key).read(key));
        return text ? (JSON.parse(text) as StoredValues[K]) : undefined;
      } catch {
        return undefined;
      }
    });
  }

  /** False when the value will not outlive the app: the next start finds the former one. */
  set<K extends StoredKey>(key: K, value: StoredValues[K]): Promise<boolean> {
    const text = JSON.stringify(value) as string | undefined;
    return this.queue.add(async () => {
      this.unkept.delete(key);
      try {
        await (text === undefined ? drawerOf(key).remove(key) : drawerOf(key).write(key, text));
        return true;
      } catch {
        if (text !== undefined) this.unkept.set(key, text);
        return false;
      }
    });
  }

  /** Stores what the user has just chosen. They are told when it will not outlive the app. */
  async save<K extends StoredKey>(key: K, value: StoredValues[K]): Promise<void> {
    if (!(await this.set(key, value))) this.setbacks.tell('storage');
  }

  /** Keeps a copy of what a server has just said; `copy` tells when that was. The screen is drawn first. */
  async keep<K extends StoredKey>(key: K, value: StoredValues[K]): Promise<void> {
    const now = new Date().toISOString();
    await this.queue.add(async () => {
      await breath();
      this.unkept.delete(key);
      await drawerOf(key).write(key, JSON.stringify(value));
      await phoneDrawer.write(timeOf(key), now);
    });
  }

  /** A copy, and of when it is. One that an older version has left tells no time. */
  async copy<K extends StoredKey>(key: K): Promise<Copy<StoredValues[K]> | undefined> {
    const [value, time] = await Promise.all([this.get(key), this.queue.add(() => phoneDrawer.read(timeOf(key)))]);
    return value && { value, asOf: time ? new Date(time) : undefined };
  }

  remove(...keys: StoredKey[]): Promise<void> {
    return this.queue.add(async () => {
      for (const key of keys) {
        this.unkept.delete(key);
        await drawerOf(key).remove(key);
      }
    });
  }

  /** Forgets every value that belongs to the user. */
  forgetUser(): Promise<void> {
    const isTheirs = (key: string) => !ofThePhone.includes(key as StoredKey);
    return this.queue.add(async () => {
      for (const key of [...this.unkept.keys()].filter(isTheirs)) this.unkept.delete(key);
      for (const drawer of [phoneDrawer, ...(isPhone ? [secureDrawer] : [])]) {
        for (const key of (await drawer.keys()).filter(isTheirs)) await drawer.remove(key);
      }
    });
  }
}

/**
 * Goes on with what an older version of the app has stored in a database, which then goes: it holds the session. Every start
 * stores a tenant; so none is there at the first one alone.
 */
async function takeOver(): Promise<void> {
  if (await phoneDrawer.read('ipaddress')) return;
  const { connect } = await import('@/platform/storage/sql-database');
  const database = await connect('_ionicstorage');
  // The others are mostly copies of lists, and some of those take megabytes.
  const wanted = `key IN (${outliveUpdate.map(() => '?')}) AND value NOT IN ('null', '""', '" "')`;
  const sql = `SELECT key, value FROM _ionickv WHERE ${wanted} ORDER BY key = 'ipaddress'`;
  const { values = [] } = await database.query(sql, [...outliveUpdate]).catch(() => ({ values: [] }));
  for (const { key, value } of values)
    await drawerOf(key)
      .write(key, value)
      .catch(() => undefined);
  await database.delete();
}

/** An iPhone keeps four megabytes in all, and may lose anything over that: it does without copies that are longer. */
const longest = 200_000;

/** Where the time of a copy lies. */
const timeOf = (key: StoredKey) => `${key}.time`;

/** One place that keeps texts by key. */
interface Drawer {
  read(key: string): Promise<string | null>;
  write(key: string, text: string): Promise<void>;
  remove(key: string): Promise<void>;
  keys(): Promise<string[]>;
}

function drawerOf(key: StoredKey): Drawer {
  return isPhone && secret.includes(key) ? secureDrawer : phoneDrawer;
}

const phoneDrawer: Drawer = {
  read: async (key) => (await Preferences.get({ key })).value,
  write: (key, value) =>
    platformName === 'ios' && value.length > longest ? Preferences.remove({ key }) : Preferences.set({ key, value }),
  remove: (key) => Preferences.remove({ key }),
  keys: async () => (await Preferences.keys()).keys,
};

const secureStorage = () => import('@aparajita/capacitor-secure-storage');

const secureDrawer: Drawer = {
  read: async (key) => (await secureStorage()).SecureStorage.getItem(key),
  write: async (key, text) => (await secureStorage()).SecureStorage.setItem(key, text),
  remove: async (key) => (await secureStorage()).SecureStorage.removeItem(key),
  keys: async () => (await secureStorage()).SecureStorage.keys(),
};
