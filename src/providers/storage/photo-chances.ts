import { inject, Service, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { skip } from 'rxjs';
import { AppLife } from '@/platform/app-life';
import { NetworkProvider } from '@/platform/network/network';
import { Session } from '@/providers/session/session';
import { type FileForm, StoredFiles } from './stored-files';

/** How long a photo rests that could not be had, in milliseconds. On a poor network, the next screen may well have it. */
const firstRest = 1_000;
/** Each further rest is four times as long, up to this: by then it is not there, and the network's return changes nothing. */
const longestRest = 5 * 60_000;

/** A photo that could not be had: what the last try has found, until when it rests, and how long after the next one. */
interface Lost {
  found: Promise<string | undefined>;
  until: number;
  rest: number;
}

/**
 * Finds photos that could not be had, for all places that show them, and counts the moments at which they may be had after
 * all: their user returns, the network does, or a list was read.
 */
@Service()
export class PhotoChances {
  private readonly files = inject(StoredFiles);
  private readonly network = inject(NetworkProvider);
  private readonly session = inject(Session);
  private readonly given = signal(0);
  readonly count = this.given.asReadonly();

  /** The photos that could not be had, by their forms and names. */
  private readonly lost = this.session.own<ReadonlyMap<string, Lost>>(new Map());

  constructor() {
    const appLife = inject(AppLife);
    appLife.onResume(() => this.give());
    const networkChanges = toObservable(this.network.online).pipe(skip(1));
    networkChanges.subscribe((isOnline) => {
      if (!isOnline) return;
      this.endDoubtfulRests();
      if (appLife.isShown()) this.give();
    });
  }

  give(): void {
    this.given.update((count) => count + 1);
  }

  /**
   * The address that shows a photo. One that has failed, here or elsewhere, is loaded out of sight first: the browser would
   * draw a broken picture. One that fails time and again is not there, and is asked for ever more seldom.
   */
  async address(form: FileForm, name: string | undefined, hasFailed: boolean): Promise<string | undefined> {
    const photo = `${form}/${name}`;
    const known = this.lost().get(photo);
    if (!name || !(hasFailed || known)) return this.files.address(form, name, { mayBeOld: true });
    if (known && Date.now() < known.until) return known.found;
    const { rest = firstRest } = known ?? {};
    const found = this.load(form, name);
    this.note(photo, { found, until: Infinity, rest });
    const address = await this.session.stay(found);
    // Without a network nobody knows.
    const pause = this.network.checkNetwork() ? rest : 0;
    const next = { found, until: Date.now() + pause, rest: Math.min(rest + 3 * pause, longestRest) };
    this.note(photo, address ? undefined : next);
    return address;
  }

  private note(photo: string, known?: Lost): void {
    const others = [...this.lost()].filter(([other]) => other !== photo);
    this.lost.set(new Map(known ? [...others, [photo, known]] : others));
  }

  private async load(form: FileForm, name: string): Promise<string | undefined> {
    const address = await this.files.address(form, name);
    if (!address) return undefined;
    const photo = new Image();
    return new Promise((resolve) => {
      photo.onload = () => resolve(address);
      photo.onerror = () => resolve(undefined);
      photo.src = address;
    });
  }

  private endDoubtfulRests(): void {
    const ended = (one: Lost) => (one.rest < longestRest ? { ...one, until: 0 } : one);
    this.lost.update((lost) => new Map([...lost].map(([photo, one]) => [photo, ended(one)])));
  }
}
