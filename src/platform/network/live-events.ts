import { inject, Service } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { skip, Subject } from 'rxjs';
import type { Socket } from 'socket.io-client';
import { AppLife } from '@/platform/app-life';
import { NetworkProvider } from './network';

/** The longest pause between two tries to reach the server, in milliseconds. */
const longestPause = 60_000;
/** How long the app may be away, such as for a photo, before the link is closed, in milliseconds. */
const absence = 60_000;

/** The one channel on which servers tell the app at once what happened elsewhere. */
@Service()
export class LiveEvents {
  private readonly received = new Subject<{ event: string; data: unknown }>();
  private socket?: Promise<Socket>;

  constructor() {
    const appLife = inject(AppLife);
    let leaving: ReturnType<typeof setTimeout>;
    let left = Infinity;
    appLife.onPause(() => {
      left = Date.now();
      leaving = setTimeout(() => this.rest(), absence);
    });
    appLife.onResume(() => {
      clearTimeout(leaving);
      // A phone that sleeps holds its timers up, and takes a link for open that has long gone.
      if (Date.now() - left > absence) this.rest();
      this.tryNow();
    });
    const networkChanges = toObservable(inject(NetworkProvider).online).pipe(skip(1));
    networkChanges.subscribe((isOnline) => isOnline && appLife.isShown() && this.tryNow());
  }

  /** Opens the channel; changes nothing while it is open. */
  connect(address: string): void {
    this.socket ??= this.open(address);
    void this.socket.then((socket) => socket.connect());
  }

  /** Closes the channel. What has not left by then never does. */
  close(): void {
    this.rest();
    this.socket = undefined;
  }

  /**
   * Hears an event until the returned function is called. "connect" says that the link is there from the beginning, and
   * "reconnect" that it has come late, or back after a break: what servers told before was missed.
   */
  on<T>(event: string, hear: (data: T) => void): () => void {
    const listening = this.received.subscribe((message) => {
      if (message.event === event) hear(message.data as T);
    });
    return () => listening.unsubscribe();
  }

  /** Sends an event as soon as the channel has its link; not at all when that takes longer than `patience` milliseconds. */
  emit(event: string, data: object, patience?: number): void {
    void this.socket?.then((socket) => {
      if (patience === undefined) socket.emit(event, data);
      else socket.timeout(patience).emit(event, data, () => undefined);
    });
  }

  private async open(address: string): Promise<Socket> {
    const { io } = await import('socket.io-client');
    const socket = io(address, { autoConnect: false, forceNew: true, reconnectionDelayMax: longestPause });
    let hasMissed = false;
    socket.onAny((event: string, data: unknown) => this.received.next({ event, data }));
    socket.on('connect_error', () => (hasMissed = true));
    socket.on('connect', () => {
      this.received.next({ event: hasMissed ? 'reconnect' : 'connect', data: undefined });
      hasMissed = true;
    });
    return socket;
  }

  /** Tries at once to get a link that is missing, without the pause that has grown since the last try. */
  private tryNow(): void {
    void this.socket?.then((socket) => socket.connected || socket.disconnect().connect());
  }

  private rest(): void {
    void this.socket?.then((socket) => socket.disconnect());
  }
}
