import { computed, inject, Service, signal } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { platformName } from '@/platform/phone';
import { Attendance } from '@/providers/attendance/attendance';
import { Events } from '@/providers/events';
import { log } from '@/providers/log';
import { Session } from '@/providers/session/session';
import { TenantServer } from '@/providers/servers/tenant-server';
import { recordToday } from '@/providers/texts/time-texts';
import {
  type AttendanceFlags,
  footer,
  type FooterRows,
  type HomeServiceData,
  homeServiceData,
} from '@/records/home/home';
import { type MenuItem, type MenuRow, menuRow } from '@/records/home/menu';
import { list } from '@/records/reader';

const noCounts = { approvals: 0, requests: 0, team: 0, teamOvertime: 0 };

/** What the tenant server lets the user see and do from the home screen: the stored copy first, then the server's. */
@Service()
export class HomeData {
  private readonly attendance = inject(Attendance);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);
  private asked = 0;
  /** A photo that has been offered once stays on offer until the home screen is opened anew. */
  private photos = { checkIn: false, timeIn: false };

  readonly tiles = this.session.own<readonly MenuItem[]>([]);
  readonly footer = this.session.own<FooterRows>(footer({}));
  /** Requests that wait for the user's decision, the user's own ones, and the two counts of the team. */
  readonly counts = this.session.own(noCounts);

  /** The phone's date when the server was asked last, "yyyyMMdd". */
  readonly today = signal(recordToday());
  /** Whether the server has answered since the home screen was opened. */
  readonly answered = signal(false);
  /** True until the last question to the server has its answer or has failed. */
  readonly isAsking = signal(true);
  /** False when the server could not be reached last, or its reply said nothing. */
  readonly reachable = signal(true);

  /** False where the foot of the home screen offers no way to record times. */
  readonly takesTimes = computed(() => {
    const { data1, data2 } = this.footer();
    const hasWay = [...data1, ...data2].some(({ t3 }) => t3 === 'ios-pin' || t3 === 'md-qr-scanner');
    return hasWay || this.tiles().length === 0;
  });
  readonly isAdmin = computed(() => this.hasTile('admin'));
  readonly hasDashboard = computed(() => this.hasTile('dashboard'));

  constructor() {
    // The server may take long to count anew.
    inject(Events).on('decided', ({ keys, haveWaited }) => {
      if (!haveWaited) return;
      this.counts.update((counts) => ({ ...counts, approvals: Math.max(0, counts.approvals - keys.length) }));
    });
  }

  /** The key of the tile that leads to a screen. */
  keyOf(target: string): number | undefined {
    return this.tiles().findLast(({ t4 }) => t4 === target)?.syskey;
  }

  /** Shows what is stored, when the home screen is opened. */
  async restore(): Promise<void> {
    this.answered.set(false);
    this.isAsking.set(true);
    this.reachable.set(true);
    this.counts.set(noCounts);
    this.photos = { checkIn: false, timeIn: false };
    const [rows, footerRows] = await Promise.all([
      this.store.get('menulistdata'),
      this.store.get('footerMenuList'),
      this.attendance.restore(),
    ]);
    this.tiles.set(list(menuRow)(rows).flatMap(({ data }) => data));
    this.footer.set(footer(footerRows));
  }

  /** Asks the server. There is no reply when it cannot be reached, or when it has been asked again meanwhile. */
  async getAllHomeData(): Promise<HomeServiceData | undefined> {
    const turn = ++this.asked;
    this.beginDay();
    const take = this.attendance.question();
    this.isAsking.set(true);
    const reply = await this.server
      .post('serviceLogin/loginservices', {}, { reply: homeServiceData, mayResend: true })
      .catch((failure) => void log.info('Home data', failure));
    if (turn !== this.asked) return undefined;
    this.isAsking.set(false);
    this.reachable.set(reply?.state !== undefined);
    if (reply?.state === undefined) return undefined;
    if (reply.state) {
      if (reply.lastrecord) take(reply.lastrecord);
      this.apply(reply);
      this.answered.set(true);
    }
    return reply;
  }

  /**
   * Asks the server anew when a day has begun since it was asked last, for the screen may lie open at midnight, and when it
   * did not answer then.
   */
  async followDay(): Promise<void> {
    if (this.today() !== recordToday() || !this.reachable()) await this.getAllHomeData();
  }

  private beginDay(): void {
    if (this.today() === recordToday()) return;
    this.today.set(recordToday());
    this.attendance.beginDay();
  }

  /** Takes up what the reply holds, at once: what it stores is the user's, and goes with them when they sign out. */
  private apply({ flag, menudata, footer, approvalnoticount, requestnoticount }: HomeServiceData): void {
    if (flag) this.applyFlags(flag);
    if (menudata) this.prepareHomeMenu(menudata);
    if (footer) this.getSubMenuFun(footer.at(0)?.submenu ?? []);

    const requests = requestnoticount.totalcount;
    this.counts.set({ ...noCounts, requests });
    if (approvalnoticount.state) {
      const { totalCount, t1, pageSize } = approvalnoticount;
      this.counts.set({ approvals: totalCount, requests, team: t1, teamOvertime: pageSize });
      void this.store.set('approvalNotiCount', totalCount);
    }
  }

  private applyFlags(flag: AttendanceFlags): void {
    if (flag.end) this.attendance.officeEnd.set(flag.end);
    this.attendance.shiftEnd.set(flag.shifttimeoutflag ? flag.shifttimeout : undefined);
    this.photos.checkIn ||= flag.flagcheckin;
    this.photos.timeIn ||= flag.flagtimein;
    void this.store.set('apaFlag', flag.apaflag);
    void this.store.set('checkinlink', flag.checkInlink);
    void this.store.set('timeinlink', flag.timeInlink);
    void this.store.set('checkInPhotoFlag', this.photos.checkIn);
    void this.store.set('timeInPhotoFlag', this.photos.timeIn);
  }

  private prepareHomeMenu(tiles: MenuItem[]): void {
    this.tiles.set(tiles);
    void this.store.set('menulistdata', rowsOf(tiles));
    void this.store.set('officeSys', this.keyOf('HomePaperlessPage'));
    void this.store.set('dashboardsyskey', this.keyOf('InfographicPage'));
    void this.store.set('myteamsys', this.keyOf('MyteammainPage'));
  }

  private getSubMenuFun(items: MenuItem[]): void {
    this.footer.set(footerRows(items));
    void this.store.set('footerMenuList', this.footer());
  }

  private hasTile(label: string): boolean {
    return this.tiles().some(({ t1 }) => t1.toLowerCase() === label);
  }
}

/** Tiles are stored in rows of three. */
function rowsOf(tiles: MenuItem[]): MenuRow[] {
  return Array.from({ length: Math.ceil(tiles.length / 3) }, (_, row) => ({ data: tiles.slice(row * 3, row * 3 + 3) }));
}

/** More than four entries take two rows; each row then ends with the entry that leads to the other. */
export function footerRows(items: MenuItem[], platform: string = platformName): FooterRows {
  if (items.length <= 4) return { data1: items, data2: [] };
  const offered = items.map((item) => (item.t3 === 'md-mic' && platform === 'ios' ? [] : [item]));
  return {
    data1: [...offered.slice(0, 4).flat(), more('0')],
    data2: [...offered.slice(4).flat(), more('1')],
  };
}

function more(t4: string): MenuItem {
  return { syskey: 0, t1: 'More', t2: 'ပို၍', t3: 'ios-more-outline', t4, t5: '', t7: '', n5: 0, n7: 0 };
}
