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

  /** Hears an event until the returned function is called. */
  on<T>(event: string, hear: (data: T) => void): () => void {
    const listening = this.received.subscribe((message) => {
      if (message.event === event) hear(message.data as T);
    });
    return () => listening.unsubscribe();
  }

  /** Sends an event, or keeps it until the channel has its link. */
  emit(event: string, data: object): void {
    void this.socket?.then((socket) => socket.emit(event, data));
  }

  private async open(address: string): Promise<Socket> {
    const { io } = await import('socket.io-client');
    const socket = io(address);
    socket.onAny((event: string, data: unknown) => this.received.next({ event, data }));
    return socket;
  }
}
