import { inject, Service } from '@angular/core';
import { BackgroundPosition } from '@/platform/position/background-position';
import { type Fix, Position, PositionFailure, rounded } from '@/platform/position/position';
import { GeoproviderProvider } from '@/providers/places/geoprovider';
import { texts } from '@/providers/texts/language';
import { Overlays } from '@/providers/screens/overlays';
import { Session } from '@/providers/session/session';

/** Where the phone is when something is to be recorded. */
@Service()
export class CurrentPosition {
  private readonly latest = inject(GeoproviderProvider);
  private readonly overlays = inject(Overlays);
  private readonly position = inject(Position);
  private readonly receiver = inject(BackgroundPosition);
  private readonly session = inject(Session);

  private readonly textData = texts({
    refused: [
      'Nothing was recorded: the app may not use your position. Please allow it in the settings of your phone.',
      'တည်နေရာ အသုံးပြုခွင့် မရှိသဖြင့် မှတ်တမ်း မတင်ရသေးပါ။ ဖုန်း၏ ဆက်တင်တွင် ခွင့်ပြုပေးပါ။',
    ],
    switchedOff: [
      'Nothing was recorded: the location of your phone is switched off. Please switch it on and try again.',
      'ဖုန်း၏ တည်နေရာ (Location) ပိတ်ထားသဖြင့် မှတ်တမ်း မတင်ရသေးပါ။ ဖွင့်ပြီး ထပ်မံကြိုးစားပါ။',
    ],
    notFound: [
      'Nothing was recorded: your position was not found. Please try again.',
      'တည်နေရာ ရှာမတွေ့သဖြင့် မှတ်တမ်း မတင်ရသေးပါ။ ထပ်မံကြိုးစားပါ။',
    ],
  });

  /**
   * A new fix. Without one, nothing can be recorded, and the user has been told why, or has signed out meanwhile. Nothing is
   * said where it turns out that none is wanted.
   */
  async require(isWanted = Promise.resolve(true)): Promise<Fix | undefined> {
    const isThere = this.session.asker();
    try {
      const fix = await this.find();
      return isThere() ? fix : undefined;
    } catch (failure) {
      if (!(await isWanted) || !isThere()) return undefined;
      const { refused, switchedOff, notFound } = this.textData();
      const reasons: Partial<Record<PositionFailure['reason'], string>> = { refused, 'switched off': switchedOff };
      await this.overlays.toast(reasons[(failure as PositionFailure).reason] ?? notFound, 5000);
      return undefined;
    }
  }

  /** A new fix, to a tenth of a metre; fails with a `PositionFailure`. */
  async find(timeout?: number): Promise<Fix> {
    try {
      const { latitude, longitude, accuracy } = await this.position.fix({ timeout });
      // A receiver without a signal may say 0.
      if (!latitude || !longitude) throw new PositionFailure('unavailable');
      this.latest.setLatLng(latitude, longitude);
      return { ...rounded({ latitude, longitude }), accuracy };
    } catch (failure) {
      // The receiver looks on, so that the next attempt finds the position sooner.
      if ((failure as PositionFailure).mayPass) this.receiver.start(() => this.receiver.stop());
      throw failure;
    }
  }
}
