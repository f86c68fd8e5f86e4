import { inject, Service } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { discard, fetchFile } from '@/platform/files/files';
import { Setbacks } from '@/platform/setbacks';

const plugin = () => import('@capgo/capacitor-audio-recorder');

/** Records sound with the phone's microphone, one recording at a time. */
@Service()
export class Recorder {
  private readonly setbacks = inject(Setbacks);

  /** Fails when the user refuses the microphone, and has been told where to allow it. */
  async start(): Promise<void> {
    const { CapacitorAudioRecorder: phone } = await plugin();
    if ((await phone.requestPermissions()).recordAudio !== 'granted') {
      this.setbacks.tell('microphone');
      throw new Error('No microphone');
    }
    await phone.startRecording();
  }

  /** The recording under the given name, and its length in whole seconds if the phone tells it. */
  async stop(name: string): Promise<{ file: File; seconds?: number }> {
    const { blob, uri, duration } = await (await plugin()).CapacitorAudioRecorder.stopRecording();
    const file = blob
      ? new File([blob], name, { type: blob.type })
      : await fetchFile(Capacitor.convertFileSrc(uri!), name).finally(() => discard(uri!));
    return { file, seconds: duration && Math.floor(duration / 1000) };
  }

  async cancel(): Promise<void> {
    await (await plugin()).CapacitorAudioRecorder.cancelRecording();
  }
}
