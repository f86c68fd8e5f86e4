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

  /** The next photo's name, with nothing in it yet. */
  next(): File {
    return this.files.named(new File([], 'photo.jpg', { type: 'image/jpeg' }), 'Vantor_CheckIn_');
  }

  /** Has the user take the photo of that name. Without one nothing is to be recorded, which the user is told. */
  async takeAs({ name }: File): Promise<File | undefined> {
    const taken = await this.camera.takePhoto();
    if (taken) return new File([taken], name, { type: taken.type });
    await this.overlays.toast(this.textData().none, 5000);
    return undefined;
  }
}
