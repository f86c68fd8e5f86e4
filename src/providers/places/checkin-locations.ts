import { computed, inject, Service } from '@angular/core';
import { KeyValueStore } from '@/platform/storage/key-value-store';
import { type Fix, rounded } from '@/platform/position/position';
import { Queue } from '@/platform/queue';
import { Events } from '@/providers/events';
import { Global } from '@/providers/global';
import { LocalDatabase } from '@/providers/storage/local-database';
import { log } from '@/providers/log';
import { Overlays } from '@/providers/screens/overlays';
import { Session, throwIfEnded } from '@/providers/session/session';
import { refusable } from '@/providers/servers/request-server';
import { TenantServer } from '@/providers/servers/tenant-server';
import { recordToday } from '@/providers/texts/time-texts';
import { within } from '@/providers/within';
import { checkinLocation, type MatchedPlace } from '@/records/attendance/locations';
import { list, record } from '@/records/reader';

/** How long the positions of a session wait for the first list of places, all in all, in milliseconds. */
const patience = 30_000;

const placesReply = record({ dataList: list(checkinLocation) });

interface Matching {
  /** Only places of attendance (0) or of groups (1). */
  n5?: 0 | 1;
  /** Leaves a position out that lies exactly on a place's edge. */
  strict?: boolean;
  /** Only places where the user is reminded of a time in or out. */
  reminder?: boolean;
  /** The number in the toast that tells when the places cannot be read; without one, there is no toast. */
  callSite?: number;
}

/** The tenant's registered places: the phone's copy of them, which turns a position into a place without the server. */
@Service()
export class CheckinLocations {
  private readonly database = inject(LocalDatabase);
  private readonly events = inject(Events);
  private readonly global = inject(Global);
  private readonly overlays = inject(Overlays);
  private readonly server = inject(TenantServer);
  private readonly session = inject(Session);
  private readonly store = inject(KeyValueStore);

  /** One after the other, in each session: what a former user has asked may hang for minutes. */
  private readonly refills = computed(() => ({ session: this.session.id(), queue: new Queue() }));
  /** The refill that is under way. */
  private readonly refill = this.session.own<Promise<void> | undefined>(undefined);
  /** The day on which the server was asked for the places that it has told in this session: it may have none. */
  private readonly readOn = this.session.own('');
  private readonly patience = this.session.own(patience);

  /** Reads the places that the server has not yet told today: new ones are registered while an app stays open for weeks. */
  async readDaily(): Promise<void> {
    if (this.refill() || this.readOn() === recordToday()) return;
    const tell = (failure: unknown) => log.info('The places stay as they are', failure);
    await this.session.stay(this.getLocationList(2).catch(tell));
  }

  /**
   * Replaces the phone's copy by the server's list, unless that is empty; flag 1 tells the user when it is done. Fails
   * when the server cannot be reached.
   */
  async getLocationList(flag: 1 | 2): Promise<void> {
    const refill = this.fill(flag);
    this.refill.set(refill);
    try {
      await refill;
    } finally {
      this.refill.update((latest) => (latest === refill ? undefined : latest));
    }
  }

  private fill(flag: 1 | 2): Promise<void> {
    return this.refills().queue.add(async () => {
      if (!this.session.user()) return;
      const isThere = this.session.asker();
      const today = recordToday();
      const reply = await this.read();
      const places = reply.dataList;
      if (places.length === 0) return this.readOn.set(today);
      try {
        // One after the other: with thousands of places, each of the two holds up the screen for a moment.
        await this.database.replaceAll('location_checkin', places);
        if (isThere()) await this.store.set('locationall', reply);
      } catch (failure) {
        log.info('The registered places could not be stored', failure);
        return;
      }
      if (!isThere()) return;
      this.readOn.set(today);
      this.events.publish('downloadloclist', places);
      if (flag === 1) await this.overlays.toast('Downloaded Successfully.');
    });
  }

  /** What the server has registered. */
  read({ isLook = false } = {}) {
    const fields = { t1: this.session.user()?.empSK, type: '2' };
    return this.server.post('serviceAttendance/getLocation', fields, { reply: refusable(placesReply), isLook });
  }

  /**
   * The places that a position lies at, in the order of the server's list; where one is wanted, it is the first. There
   * are none when the phone's copy cannot be read.
   */
  at(position: Pick<Fix, 'latitude' | 'longitude'>, { callSite, ...matching }: Matching = {}): Promise<MatchedPlace[]> {
    return this.match(position, matching).catch((failure) => {
      if (callSite) void this.overlays.networkFailure(failure, callSite);
      return unreadable(failure);
    });
  }

  /** As `at`, but fails when the phone's copy cannot be read. */
  async match(
    { latitude, longitude }: Pick<Fix, 'latitude' | 'longitude'>,
    { n5, strict, reminder }: Omit<Matching, 'callSite'> = {},
  ): Promise<MatchedPlace[]> {
    // A phone without a fix says 0.
    if (!latitude || !longitude) return [];
    const { latitude: north, longitude: east } = rounded({ latitude, longitude });
    await this.waitForPlaces();
    const [below, above] = strict ? ['<', '>'] : ['<=', '>='];
    const conditions = [`n2 ${below} ? + n4 AND n2 ${above} ? - n4 AND n3 ${below} ? + n4 AND n3 ${above} ? - n4`];
    const values = [north, north, east, east];
    if (n5 !== undefined) {
      conditions.push('n5 = ?');
      values.push(n5);
    }
    if (reminder) {
      conditions.push(`n1 IN (${this.global.reminderPlaceTypes.map(() => '?')})`);
      values.push(...this.global.reminderPlaceTypes);
    }
    const rows = await this.database.select('location_checkin', conditions.join(' AND '), values);
    const places = rows.map(({ syskey, t1, n1, n2, n3 }) => ({ syskey, t1, n1, n2, n3 }) as MatchedPlace);
    return Array.from(new Map(places.map((place) => [JSON.stringify(place), place])).values());
  }

  /** A new user's places may be on their way, or not have come: nobody is to name a registered one by hand. */
  private async waitForPlaces(): Promise<void> {
    if (this.readOn() || (await this.count({}))) return;
    const begin = Date.now();
    await this.session.stay(within(this.patience(), this.refill() ?? this.readDaily()));
    this.patience.update((left) => Math.max(0, left - (Date.now() - begin)));
  }

  /** How many places the phone knows, of attendance unless told otherwise; none when its copy cannot be read. */
  count(which: Pick<Matching, 'n5'> = { n5: 0 }): Promise<number> {
    return this.database.count('location_checkin', which).catch((failure) => unreadable(failure).length);
  }

  /** The type of the place that has the given name; 0 when there is none. */
  async typeOf(t1: string): Promise<number> {
    await this.waitForPlaces();
    const places = await this.database.rows('location_checkin', { t1 }).catch(unreadable);
    return places.at(0)?.n1 ?? 0;
  }
}

function unreadable(failure: unknown): [] {
  throwIfEnded(failure);
  log.info('Registered places', failure);
  return [];
}
