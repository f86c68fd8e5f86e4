import { inject, Service } from '@angular/core';
import { format } from 'date-fns';
import { desktopOutline, videocamOutline } from 'ionicons/icons';
import { Camera } from '@/platform/media/camera';
import { Recorder } from '@/platform/media/recorder';
import { platformName } from '@/platform/phone';
import { log } from '@/providers/log';
import { Overlays } from '@/providers/screens/overlays';
import { Session, throwIfEnded } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { Attachments } from './attachments';

/** From this many bytes on, a video is refused. */
const largest = { filmed: 50_000_000, chosen: 100_000_000 };

/** Sends voice messages and videos. No control of the conversation offers them at present. */
@Service({ autoProvided: false })
export class Recordings {
  private readonly attachments = inject(Attachments);
  private readonly camera = inject(Camera);
  private readonly overlays = inject(Overlays);
  private readonly recorder = inject(Recorder);
  private readonly session = inject(Session);

  private readonly textData = texts({
    film: ['Take Video', 'ဗီဒီယိုရိုက်ရန်'],
    choose: ['Choose Video', 'ဗီဒီယိုရွေးရန်'],
    cancel: ['Cancel', 'မလုပ်ပါ'],
  });

  async goVoice(): Promise<void> {
    const name = `VoiceMsg_${format(new Date(), 'd-M-yyyy_H:m:s')}.${platformName === 'ios' ? 'm4a' : 'ts'}`;
    try {
      await this.recorder.start();
      if (!(await this.isToBeSent())) return;
      const { file, seconds } = await this.recorder.stop(name);
      await this.attachments.sendMedia(file, (t13) => ({ t13, t21: seconds ?? -1 }));
    } catch (failure) {
      throwIfEnded(failure);
      log.info('No recording', failure);
      await this.overlays.refusal('');
    }
  }

  /** Records until the user answers. Whatever else closes the question ends the recording, a sign-out too. */
  private async isToBeSent(): Promise<boolean> {
    let answer: string | undefined;
    try {
      answer = await this.overlays.alert({ title: 'Start recording...' }, ['Cancel', 'Send']);
    } finally {
      if (answer !== 'Send') await this.recorder.cancel();
    }
    return answer === 'Send';
  }

  /** Offers to film a video or to choose one. */
  async getMore(): Promise<void> {
    const { film, choose, cancel } = this.textData();
    const choices = [
      { text: film, icon: videocamOutline, value: () => this.goVideo() },
      { text: choose, icon: desktopOutline, value: () => this.takeVideo() },
    ];
    await (
      await this.overlays.choose(choices, cancel)
    )?.();
  }

  private async goVideo(): Promise<void> {
    await this.sendVideo(await this.session.stay(this.camera.recordVideo()), largest.filmed);
  }

  private async takeVideo(): Promise<void> {
    const video = await this.session.stay(this.camera.pickVideo());
    await this.sendVideo(video && new File([video], `${Date.now()}.mp4`, { type: video.type }), largest.chosen);
  }

  private async sendVideo(video: File | undefined, limit: number): Promise<void> {
    if (!video) return;
    if (video.size >= limit) return this.overlays.toast('Video file size too large!');
    await this.attachments.sendMedia(video, (t14) => ({ t14 }));
  }
}
