import { Service } from '@angular/core';
import { Subject } from 'rxjs';
import type { Socket } from 'socket.io-client';

/** The one channel on which servers tell the app at once what happened elsewhere. */
@Service()
export class LiveEvents {
  private readonly received = new Subject<{ event: string; data: unknown }>();
  private socket?: Promise<Socket>;

  /** Opens the channel; changes nothing while it is open. */
  connect(address: string): void {
    this.socket ??= this.open(address);
    void this.socket.then((socket) => socket.connect());
  }

  /**
   * Hears an event until the returned function is called. "connect" says that the link is there for the first time, and
   * "reconnect" that it is back after a break: what servers told before was missed.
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
    const socket = io(address);
    socket.onAny((event: string, data: unknown) => this.received.next({ event, data }));
    socket.once('connect', () => this.received.next({ event: 'connect', data: undefined }));
    socket.io.on('reconnect', () => this.received.next({ event: 'reconnect', data: undefined }));
    return socket;
  }
}
