import { DestroyRef, inject, Service, signal } from '@angular/core';
import { log } from '@/providers/log';
import type { HeldMessage } from '@/pages/chat/conversation/rules/held-message';
import { MediaAddresses } from './media-addresses';

/** Plays one recording or one video of a conversation at a time. */
@Service({ autoProvided: false })
export class Player {
  private readonly addresses = inject(MediaAddresses);

  private readonly current = signal<number | undefined>(undefined);
  private readonly seconds = signal(0);
  private audio?: HTMLAudioElement;
  private video?: HTMLVideoElement;

  /** The `id` of the message whose recording plays, and how far it has come in seconds. */
  readonly playing = this.current.asReadonly();
  readonly position = this.seconds.asReadonly();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.stop());
  }

  playAudio(message: HeldMessage): void {
    this.stop();
    const { msgvoice } = this.addresses.shownFrom(message);
    if (!msgvoice) return this.addresses.renew([message]);
    const audio = (this.audio = new Audio(msgvoice));
    // A transport stream may not tell where it ends.
    const limit = message.t13.split('.')[1] === 'ts' && message.t21 > 0 ? message.t21 : Infinity;
    const end = () => this.audio === audio && this.closeAudio();
    audio.volume = 0.8;
    audio.ontimeupdate = () => (audio.currentTime < limit ? this.seconds.set(audio.currentTime) : end());
    audio.onended = end;
    audio.onerror = () => {
      if (this.audio !== audio) return;
      // Its address may have run out, and another one be known already.
      this.addresses.giveUp(message, 'msgvoice');
      if (this.addresses.shownFrom(message).msgvoice === msgvoice) end();
      else this.playAudio(message);
    };
    audio.play().catch((failure) => {
      log.info('The recording does not play', failure);
      // Where its address fails, that is told as an error too: on an iPhone only after this.
      if (!audio.error) end();
    });
    this.current.set(message.id);
  }

  seek(seconds: number): void {
    if (this.audio) this.audio.currentTime = seconds;
  }

  /** A video has begun to play. */
  onPlayingVideo(video: HTMLVideoElement): void {
    this.closeAudio();
    if (this.video !== video) this.video?.pause();
    this.video = video;
  }

  stop(): void {
    this.closeAudio();
    this.video?.pause();
  }

  private closeAudio(): void {
    if (this.audio) this.audio.ontimeupdate = null;
    this.audio?.pause();
    this.audio = undefined;
    this.current.set(undefined);
    this.seconds.set(0);
  }
}
