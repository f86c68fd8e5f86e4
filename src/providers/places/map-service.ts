import { inject, InjectionToken, Service } from '@angular/core';
import { firstValueFrom, from, timeout } from 'rxjs';
import { NetworkProvider } from '@/platform/network/network';
import { Global } from '@/providers/global';
import { log } from '@/providers/log';
import { Navigation } from '@/providers/screens/navigation';
import { Overlays } from '@/providers/screens/overlays';

/** How long the map service may take, in milliseconds, before a screen does without it. */
const patience = 20_000;

/** How the map service's script is fetched and run. Tests give the sandbox's own. */
export const FetchMapScript = new InjectionToken<(address: string) => Promise<void>>('FetchMapScript', {
  factory: () => fetchScript,
});

/** A place that the user is to see on a map of its own. */
export interface ShownPlace {
  lat: string;
  lng: string;
  /** Its name. */
  na: string;
  /** "Add Location" while the place is being registered: it then shows by its address instead of its name. */
  con?: 'Add Location' | 'Details';
}

/** The service that draws the maps and knows the address of every position. Its script is fetched for the first map. */
@Service()
export class MapService {
  private readonly fetchScript = inject(FetchMapScript);
  private readonly global = inject(Global);
  private readonly navigation = inject(Navigation);
  private readonly network = inject(NetworkProvider);
  private readonly overlays = inject(Overlays);

  private arrival?: Promise<void>;

  /** Makes `google.maps` ready for use; fails without a key or a network. */
  async load(): Promise<void> {
    const { mapKey: key, mapScript } = this.global;
    if (!key) throw new Error('There is no key for the map service');
    // A script that came earlier would draw a map without roads.
    if (!this.network.checkNetwork()) throw new Error('There is no network');
    const query = new URLSearchParams({ key, loading: 'async', libraries: 'core,geocoding,maps,marker' });
    this.arrival ??= this.fetchScript(`${mapScript}?${query}`).catch((failure) => {
      this.arrival = undefined;
      throw failure;
    });
    await inTime(this.arrival);
  }

  /** No map is drawn any more until the app starts anew: the service has refused the app's key. */
  refuse(): void {
    this.arrival = Promise.reject(new Error('The map service refuses the key'));
    this.arrival.catch(() => undefined);
  }

  /** Says that there is no map. */
  async sayFailure(failure: unknown): Promise<void> {
    log.info('No map', failure);
    await this.overlays.toast('Fail to show map.', 2000);
  }

  /** Opens the map of a place once the service has found its address, unless the screen that asks is not in front by then. */
  async showPlace(place: ShownPlace, isInFront: () => boolean): Promise<void> {
    try {
      await this.load();
      const location = { lat: Number(place.lat), lng: Number(place.lng) };
      const { results } = await inTime(new google.maps.Geocoder().geocode({ location }));
      if (results.length < 2) throw new Error('The place has no address');
      const data = { ...place, city: results[0].formatted_address };
      if (isInFront()) await this.navigation.push('ShowmapLocationPage', { data });
    } catch (failure) {
      if (isInFront()) await this.sayFailure(failure);
    }
  }
}

function inTime<T>(answer: Promise<T>): Promise<T> {
  return firstValueFrom(from(answer).pipe(timeout(patience)));
}

async function fetchScript(address: string): Promise<void> {
  const called = `${address}&callback=mapServiceReady`;
  // The page runs scripts from the map service's own address alone: the sandbox's comes as a part of the app.
  const source = SANDBOX ? URL.createObjectURL(await (await fetch(called)).blob()) : called;
  return new Promise((resolve, reject) => {
    Object.assign(window, { mapServiceReady: resolve });
    const script = document.createElement('script');
    script.src = source;
    script.onerror = () => {
      script.remove();
      reject(new Error('The map service is out of reach'));
    };
    document.head.append(script);
  });
}
