import { DestroyRef, inject, Service } from '@angular/core';
import { platformName } from '@/platform/phone';

/** Below the menu and the overlays, which Ionic closes first. */
const screenPriority = 0;
/** What is open within a screen closes before it. */
const partPriority = 1;
/** Above them. */
const firstPriority = 101;

type BackButtonEvent = CustomEvent<{ register(priority: number, handle: (next: () => void) => void): void }>;

/** The app's comings and goings, and the phone's back button. */
@Service()
export class AppLife {
  private readonly owner = inject(DestroyRef);
  /** When the app came back to the foreground last, in ms. */
  private returned = 0;

  constructor() {
    this.onResume(() => (this.returned = Date.now()));
  }

  /** Whether the app is away, or has been since a moment in ms. Its requests may have died meanwhile. */
  wasAwaySince(moment: number): boolean {
    return document.hidden || this.returned > moment;
  }

  /** Waits until the app is on the phone's screen. */
  shown(): Promise<void> {
    return new Promise((resolve) => {
      if (!document.hidden) return resolve();
      const stop = this.on('visibilitychange', () => {
        if (document.hidden) return;
        stop();
        resolve();
      });
    });
  }

  /**
   * Hears each return to the foreground, for as long as the `owner` lives. A question of the phone over the app, such as
   * for a permission, is none.
   */
  onResume(hear: () => void, owner = this.owner): void {
    this.on('visibilitychange', () => document.hidden || hear(), owner);
  }

  /** False while another app or nothing is on the phone's screen. */
  isShown(): boolean {
    return !document.hidden;
  }

  /** Hears each time the app leaves the screen. */
  onPause(hear: () => void, owner = this.owner): void {
    this.on('visibilitychange', () => document.hidden && hear(), owner);
  }

  /** Does something after a while, unless the answer is called before. A phone that sleeps holds its timers up. */
  after(milliseconds: number, act: () => unknown): () => void {
    const end = Date.now() + milliseconds;
    const timer = setTimeout(act, milliseconds);
    const stop = this.on('visibilitychange', () => document.hidden || Date.now() < end || act());
    return () => {
      clearTimeout(timer);
      stop();
    };
  }

  /**
   * Hears the back button whenever Ionic closes neither an overlay nor the menu: while a toast lies on top, it closes no
   * overlay. The root component does that then, or pops the stack of screens, or leaves the app from the first one.
   */
  onBackButton(hear: () => void): void {
    this.onBack(screenPriority, hear);
  }

  /** Offers the back button to a part of a screen for as long as that lives. It takes it by answering true. */
  offerBackButton(hear: () => boolean, owner: DestroyRef): void {
    const offer = (next: () => void) => hear() || next();
    this.on('ionBackButton', (event) => (event as BackButtonEvent).detail.register(partPriority, offer), owner);
  }

  /** Takes the back button before overlays, the menu and the screens do, until the answer is called. */
  takeBackButton(hear: () => void): () => void {
    return this.onBack(firstPriority, hear);
  }

  /** Waits until what was opened is drawn and the phone has nothing more urgent to do. An iPhone does not tell. */
  idle(): Promise<void> {
    return new Promise((resolve) => {
      if ('requestIdleCallback' in window) requestIdleCallback(() => resolve(), { timeout: 3000 });
      else setTimeout(resolve, 500);
    });
  }

  /** Leaves the app as the phone does from a first screen. An iPhone's app cannot. */
  async exit(): Promise<void> {
    if (platformName !== 'android') return;
    const { App } = await import('@capacitor/app');
    await App.minimizeApp();
  }

  private onBack(priority: number, hear: () => void): () => void {
    // Ionic hears no further press before a promise that it is handed has ended, such as that of a question.
    const take = () => void hear();
    return this.on('ionBackButton', (event) => (event as BackButtonEvent).detail.register(priority, take));
  }

  /** Listens until the `owner` ends or the answer is called. */
  private on(event: string, hear: (event: Event) => void, owner = this.owner): () => void {
    const stop = () => document.removeEventListener(event, hear);
    if (owner.destroyed) return stop;
    const forget = owner.onDestroy(stop);
    document.addEventListener(event, hear);
    return () => {
      stop();
      forget();
    };
  }
}
