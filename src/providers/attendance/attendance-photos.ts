import { inject, Service } from '@angular/core';
import { Camera } from '@/platform/media/camera';
import { Attendance } from '@/providers/attendance/attendance';
import { DailyLogs } from '@/providers/daily-log/daily-logs';
import { log } from '@/providers/log';
import type { Box } from '@/providers/outbox/box';
import type { Item } from '@/providers/outbox/item';
import { OutboxFiles } from '@/providers/outbox/outbox-files';
import { Session } from '@/providers/session/session';
import { texts } from '@/providers/texts/language';
import { Overlays } from '@/providers/screens/overlays';
import { StoredFiles } from '@/providers/storage/stored-files';

/** The photos that go with times in and out and with check-ins. */
@Service()
export class AttendancePhotos {
  private readonly attendance = inject(Attendance);
  private readonly camera = inject(Camera);
  private readonly files = inject(StoredFiles);
  private readonly logs = inject(DailyLogs);
  private readonly overlays = inject(Overlays);
  private readonly session = inject(Session);
  private readonly waiting = inject(OutboxFiles);

  private readonly textData = texts({
    ended: [
      'Your phone closed the app while the camera was open. Please enter again what you had not saved.',
      'ကင်မရာဖွင့်ထားစဉ် ဖုန်းက အက်ပ်ကို ပိတ်လိုက်ပါသည်။ မသိမ်းရသေးသည်များကို ပြန်လည် ရေးသားပါ။',
    ],
    none: ['Nothing was recorded: no photo was taken.', 'ဓာတ်ပုံ မရိုက်ရသေးသဖြင့် မှတ်တမ်း မတင်ရသေးပါ။'],
  });

  /** The next photo's name, with nothing in it yet. */
  next(): File {
    return this.files.named(new File([], 'photo.jpg', { type: 'image/jpeg' }), 'Vantor_CheckIn_');
  }

  /** Has the user take the photo of that name. Without one nothing is to be recorded, which the user is told. */
  async takeAs({ name }: File): Promise<File | undefined> {
    const isThere = this.session.asker();
    const taken = await this.camera.takePhoto();
    if (taken) return new File([taken], name, { type: taken.type });
    if (isThere()) await this.overlays.toast(this.textData().none, 5000);
    return undefined;
  }

  /**
   * Takes up the photo behind which the phone has ended the app. The time or the check-in that it belongs to lies on the
   * phone: it is what the user has made last. Ends when it is ready to leave. A form that was open is gone.
   */
  async takeUp(photo: Promise<File | undefined>): Promise<void> {
    const { times } = this.attendance;
    const { box } = this.logs;
    await Promise.all([times.opened, box.opened]);
    const time = times.items().findLast(({ body, files }) => files.includes(body.t6));
    const checkIn = box.items().findLast(({ body, files }) => files.includes(body.t17 ?? ''));
    const last = checkIn && checkIn.id > (time?.id ?? 0) ? checkIn : time;
    // One that has its photo already only waits for the network.
    if (!last || (await this.waiting.read(last.files[0]))) {
      void this.overlays.toast(this.textData().ended, 8000);
    } else if (last === checkIn) {
      if (await this.complete(box, checkIn, photo)) void this.logs.deliver(checkIn.id, 408);
    } else {
      await this.complete(times, time!, photo);
      void this.attendance.sendWaiting();
    }
  }

  /** Gives something its photo, for which it waits. Without one it is not recorded. */
  private async complete<B, R>(
    box: Box<B, R>,
    { id, body, files: [name], held }: Item<B>,
    photo: Promise<File | undefined>,
  ): Promise<boolean> {
    const release = box.keepBack(id);
    try {
      const taken = await photo;
      if (taken) await box.change(id, body, [new File([taken], name, { type: taken.type })]);
      else if (!held) {
        await box.remove(id);
        void this.overlays.toast(this.textData().none, 5000);
      }
      return !!taken;
    } catch (failure) {
      log.info('The photo that outlived the app', failure);
      return false;
    } finally {
      release();
    }
  }
}
