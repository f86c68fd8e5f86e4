import { Service } from '@angular/core';
import { isAndroidBefore } from '@/platform/device';
import { isPhone, platformName } from '@/platform/phone';
import { permissionQuestions } from '@/platform/queue';

/** Where the phone is, in degrees, give or take `accuracy` metres. */
export interface Fix {
  latitude: number;
  longitude: number;
  accuracy: number;
}

/** A position to a tenth of a metre, as records carry it. */
export function rounded({ latitude, longitude }: Pick<Fix, 'latitude' | 'longitude'>) {
  return { latitude: Number(latitude.toFixed(6)), longitude: Number(longitude.toFixed(6)) };
}

export class PositionFailure extends Error {
  constructor(readonly reason: 'refused' | 'switched off' | 'unavailable' | 'timeout') {
    super(`No position: ${reason}`);
  }

  /** Whether the position may be found in a while, with nothing done by the user. */
  get mayPass(): boolean {
    return this.reason === 'unavailable' || this.reason === 'timeout';
  }
}

/** The codes that say why there is no fix: a browser's numbers, and the phones' own. Any other means "unavailable". */
const reasons: Record<string, PositionFailure['reason']> = {
  1: 'refused',
  'OS-PLUG-GLOC-0003': 'refused',
  'OS-PLUG-GLOC-0007': 'switched off',
  'OS-PLUG-GLOC-0008': 'refused',
  3: 'timeout',
  'OS-PLUG-GLOC-0010': 'timeout',
};

/**
 * How long Android looks at first when its location is off. It asks its user to switch it on, and would look for the whole
 * time when they do not.
 */
const moment = 2000;

/** How long the web view then looks for what an older Android phone has not found. */
const secondLook = 10_000;

/** Phones give up a watch whose first fix takes longer than `timeout`, which is ten seconds unless they are told. */
const watchOptions = { enableHighAccuracy: true, timeout: 300_000, interval: 3000, minimumUpdateInterval: 2000 };

/** The phone's position. The user is asked for it, and to switch it on, when that is needed. */
@Service()
export class Position {
  /** The latest search for a fix. An iPhone forgets it with its last watch, and never answers. */
  private search: Promise<unknown> = Promise.resolve();

  /** One new fix, within some `timeout` milliseconds; fails with a `PositionFailure`. */
  async fix({ timeout = 30_000, highAccuracy = true } = {}): Promise<Fix> {
    const { Geolocation } = await import('@capacitor/geolocation');
    const access = await readAccess();
    const wasOff = access === 'off';
    const time = wasOff ? moment : timeout;
    try {
      const look = () =>
        Geolocation.getCurrentPosition({ enableHighAccuracy: highAccuracy, timeout: time, maximumAge: 0 });
      const search = isPhone && access !== 'granted' ? permissionQuestions.add(look) : look();
      this.search = search.catch(() => undefined);
      const found = await search;
      return isNew(found) ? toFix(found) : await this.next(time);
    } catch (failure) {
      // With its location off, a phone fails for any reason.
      if ((await readAccess()) === 'off') throw new PositionFailure('switched off');
      const reason = reasons[(failure as { code: string }).code] ?? 'unavailable';
      if (wasOff && reason === 'timeout') return this.fix({ timeout, highAccuracy });
      const found = reason === 'timeout' && (await lookOfWebView());
      if (found) return found;
      throw new PositionFailure(reason);
    }
  }

  /** Hears every new fix until the returned function is called, and the search that is under way then has ended. */
  watch(hear: (fix: Fix) => void): () => void {
    const watching = this.startWatch(hear);
    return () => void watching.then((stop) => this.search.then(stop));
  }

  /** What a watch hears first. */
  private next(timeout: number): Promise<Fix> {
    let stop: (() => void) | undefined;
    const next = new Promise<Fix>((resolve, reject) => {
      stop = this.watch(resolve);
      setTimeout(reject, timeout, { code: 3 });
    });
    return next.finally(stop);
  }

  private async startWatch(hear: (fix: Fix) => void): Promise<() => void> {
    const { Geolocation } = await import('@capacitor/geolocation');
    let first: number | undefined;
    const id = await Geolocation.watchPosition(watchOptions, (position) => {
      if (!position) return;
      first ??= position.timestamp;
      // The phone's clock may have been put right, or wrong.
      if (isNew(position) || position.timestamp > first) hear(toFix(position));
    });
    return () => void Geolocation.clearWatch({ id });
  }
}

/** An iPhone may first tell where it was hours ago. A place that its user lets the app know only roughly comes seldom. */
function isNew({ timestamp, coords }: { timestamp: number; coords: Fix }): boolean {
  const minutes = coords.accuracy > 1000 ? 60 : 2;
  return platformName !== 'ios' || Math.abs(Date.now() - timestamp) < minutes * 60_000;
}

/** Whether the app may know the position, and whether the phone looks for it at all. */
async function readAccess(): Promise<'granted' | 'off' | undefined> {
  const { Geolocation } = await import('@capacitor/geolocation');
  return Geolocation.checkPermissions().then(
    ({ location, coarseLocation }) => ([location, coarseLocation].includes('granted') ? 'granted' : undefined),
    ({ code }) => (reasons[code] === 'switched off' ? 'off' : undefined),
  );
}

/**
 * Up to Android 11 the plugin hears satellites alone on a phone without Google's services, and so nothing indoors. The web view
 * goes by the networks around, too.
 */
async function lookOfWebView(): Promise<Fix | undefined> {
  if (!(await isAndroidBefore(12))) return undefined;
  const options = { enableHighAccuracy: true, timeout: secondLook };
  return new Promise((resolve) => {
    // Out of view the web view counts no time.
    setTimeout(() => resolve(undefined), secondLook);
    const give = (position: GeolocationPosition) => resolve(toFix(position));
    navigator.geolocation.getCurrentPosition(give, () => resolve(undefined), options);
  });
}

function toFix({ coords: { latitude, longitude, accuracy } }: { coords: Fix }): Fix {
  return { latitude, longitude, accuracy };
}
