import { inject, Service } from '@angular/core';
import { Camera } from '@/platform/media/camera';
import { Attendance } from '@/providers/attendance/attendance';
import { log } from '@/providers/log';
import { texts } from '@/providers/texts/language';
import { Overlays } from '@/providers/screens/overlays';
import { StoredFiles } from '@/providers/storage/stored-files';

/** The photos that go with times in and out and with check-ins. */
@Service()
export class AttendancePhotos {
  private readonly attendance = inject(Attendance);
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
  async takeAs({ name }: File, lasting = false): Promise<File | undefined> {
    const taken = await this.camera.takePhoto({ lasting });
    if (taken) return new File([taken], name, { type: taken.type });
    await this.overlays.toast(this.textData().none, 5000);
    return undefined;
  }

  /**
   * Takes up the photo behind which the phone has ended the app. The time that it belongs to lies on the phone, and waits
   * until the photo is ready.
   */
  async takeUp(photo: Promise<File | undefined>): Promise<void> {
    const { times } = this.attendance;
    await times.opened;
    const time = times.items().findLast(({ body, files }) => files.includes(body.t6));
    if (!time) return;
    const { id, body, held } = time;
    times.keepBack(id);
    try {
      const taken = await photo;
      if (taken) await times.change(id, body, [new File([taken], body.t6, { type: taken.type })]);
      else if (!held) {
        await times.remove(id);
        void this.overlays.toast(this.textData().none, 5000);
      }
    } catch (failure) {
      log.info('The photo that outlived the app', failure);
    } finally {
      times.letGo(id);
    }
    await this.attendance.sendWaiting();
  }
}
