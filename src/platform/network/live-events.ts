import { inject, Service } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { skip, Subject } from 'rxjs';
import { AppLife } from '@/platform/app-life';
import { NetworkProvider } from './network';

/** The longest pause between two tries to reach the server, in milliseconds. */
const longestPause = 60_000;
/** How long the app may be away, such as for a photo, before the link is closed, in milliseconds. */
const absence = 60_000;

type Socket = SocketIOClient.Socket;

/** What the protocol calls a message with an event in it. */
const eventPacket = 2;

/** The one channel on which servers tell the app at once what happened elsewhere. */
@Service()
export class LiveEvents {
  private readonly received = new Subject<{ event: string; data: unknown }>();
  /** Where the channel leads, while it is wanted. */
  private address?: string;
  /** The link of the moment. Each try has one of its own: this client may take up a closed one twice. */
  private socket?: Promise<Socket>;
  /** Whether a server may have told what this phone has not heard. */
  private hasMissed = false;
  /** What leaves once there is a link, and until when that makes sense. */
  private waiting: { event: string; data: object; end: number }[] = [];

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
      void this.tryNow();
    });
    const networkChanges = toObservable(inject(NetworkProvider).online).pipe(skip(1));
    networkChanges.subscribe((isOnline) => {
      // The client takes a link for open that has gone with the network.
      if (!isOnline) this.rest();
      else if (appLife.isShown()) void this.tryNow();
    });
  }

  /** Opens the channel; changes nothing while it is open. */
  connect(address: string): void {
    this.address = address;
    this.socket ??= this.open(address);
  }

  /** Closes the channel. What has not left by then never does. */
  close(): void {
    this.rest();
    this.address = undefined;
    this.hasMissed = false;
    this.waiting = [];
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
  emit(event: string, data: object, patience = Infinity): void {
    if (!this.address) return;
    this.waiting.push({ event, data, end: Date.now() + patience });
    void this.socket?.then((socket) => socket.connected && this.sendWaiting(socket));
  }

  private sendWaiting(socket: Socket): void {
    for (const { event, data, end } of this.waiting.splice(0)) if (Date.now() < end) socket.emit(event, data);
  }

  /**
   * Version 2 of the client is the last that reaches every server which older versions of the app reach. Newer servers let
   * it in with their option `allowEIO3`.
   */
  private async open(address: string): Promise<Socket> {
    const { default: io } = await import('socket.io-client');
    const socket = io(address, { forceNew: true, reconnectionDelayMax: longestPause });
    socket.io.on('packet', ({ type, data }: { type: number; data: [event: string, data: unknown] }) => {
      // A link that was closed hears on until its goodbye has left.
      if (type === eventPacket && socket.connected) this.received.next({ event: data[0], data: data[1] });
    });
    socket.on('connect_error', () => (this.hasMissed = true));
    // Whom a server sends away, the client does not bring back: the next `connect` does.
    socket.on('disconnect', (reason: string) => reason === 'io server disconnect' && this.rest());
    socket.on('connect', () => {
      this.received.next({ event: this.hasMissed ? 'reconnect' : 'connect', data: undefined });
      this.hasMissed = true;
      this.sendWaiting(socket);
    });
    return socket;
  }

  /** Tries at once to get a link that is missing, without the pause that has grown since the last try. */
  private async tryNow(): Promise<void> {
    if ((await this.socket)?.connected) return;
    this.rest();
    if (this.address) this.connect(this.address);
  }

  private rest(): void {
    void this.socket?.then((socket) => socket.disconnect());
    this.socket = undefined;
  }
}
