import { inject, Service } from '@angular/core';
import { Camera } from '@/platform/media/camera';
import { texts } from '@/providers/texts/language';
import { Overlays } from '@/providers/screens/overlays';
import { StoredFiles } from '@/providers/storage/stored-files';

/** The photos that go with times in and out and with check-ins. */
@Service()
export class AttendancePhotos {
  private readonly camera = inject(Camera);
  private readonly files = inject(StoredFiles);
  private readonly overlays = inject(Overlays);

  private readonly textData = texts({
    none: ['Nothing was recorded: no photo was taken.', 'ဓာတ်ပုံ မရိုက်ရသေးသဖြင့် မှတ်တမ်း မတင်ရသေးပါ။'],
  });

  /**
   * Has the user take a photo and answers it with the name that the record is to carry. That of a time goes to the server
   * meanwhile, that of a check-in with its entry. Without a photo nothing is to be recorded, which the user is told.
   */
  async take(form: 'checkin' | 'timein'): Promise<File | undefined> {
    const taken = await this.camera.takePhoto();
    if (!taken) {
      await this.overlays.toast(this.textData().none, 5000);
      return undefined;
    }
    const photo = this.files.named(taken, 'Vantor_CheckIn_');
    if (form === 'timein') void this.files.deliver(form, photo);
    return photo;
  }
}
