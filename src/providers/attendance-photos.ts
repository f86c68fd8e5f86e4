import { inject, Service } from '@angular/core';
import { Camera } from '@/platform/camera';
import { StagedFiles } from '@/platform/staged-files';
import { texts } from '@/providers/language';
import { log } from '@/providers/log';
import { Overlays } from '@/providers/overlays';
import { StoredFiles } from '@/providers/stored-files';

/** The photos that go with times in and out and with check-ins. */
@Service()
export class AttendancePhotos {
  private readonly camera = inject(Camera);
  private readonly files = inject(StoredFiles);
  private readonly overlays = inject(Overlays);
  private readonly staged = inject(StagedFiles);

  private readonly textData = texts({
    none: ['Nothing was recorded: no photo was taken.', 'ဓာတ်ပုံ မရိုက်ရသေးသဖြင့် မှတ်တမ်း မတင်ရသေးပါ။'],
    failed: ['Photo upload failed!', 'ဓာတ်ပုံ ပေးပို့၍ မရပါ။'],
  });

  /**
   * Has the user take a photo and answers the name that the record is to carry. The photo goes to the server meanwhile:
   * the record does not wait for it. Without a photo nothing is to be recorded, which the user is told.
   */
  async take(form: 'checkin' | 'timein'): Promise<string | undefined> {
    const taken = await this.camera.takePhoto();
    if (!taken) {
      await this.overlays.toast(this.textData().none, 5000);
      return undefined;
    }
    const photo = this.files.named(taken, 'Vantor_CheckIn_');
    void this.upload(form, photo);
    return photo.name;
  }

  /** A photo that does not arrive stays on the phone. */
  private async upload(form: 'checkin' | 'timein', photo: File): Promise<void> {
    try {
      await this.staged.save(photo);
      await this.files.upload(form, photo);
      await this.staged.remove(photo.name);
    } catch (failure) {
      log.info('Photo upload', failure);
      await this.overlays.toast(this.textData().failed);
    }
  }
}
