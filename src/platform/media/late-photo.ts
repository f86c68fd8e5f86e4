import { Service } from '@angular/core';
import type { Photo } from '@capacitor/camera';
import { readLasting, shrink } from '@/platform/media/camera';
import { platformName } from '@/platform/phone';

/** The picture for which Android's camera was open when the phone ended the app. */
@Service()
export class LatePhoto {
  /**
   * Hears of it at the start that follows, without a picture when the user took none. Ends when the hearer is done, or
   * once it is clear that there was none.
   */
  async listen(hear: (photo: Promise<File | undefined>) => Promise<void>): Promise<void> {
    if (platformName !== 'android') return;
    const { App } = await import('@capacitor/app');
    let hearing: Promise<void> | undefined;
    await App.addListener('appRestoredResult', ({ pluginId, methodName, success, data }) => {
      if (pluginId !== 'Camera' || methodName !== 'getPhoto') return;
      hearing = hear(success ? readLasting(data as Photo).then((photo) => shrink(photo)) : Promise.resolve(undefined));
    });
    // The phone tells what it has kept before it answers anything else.
    await App.getState();
    await hearing;
  }
}
