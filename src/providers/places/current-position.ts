import { inject, Service } from '@angular/core';
import { BackgroundPosition } from '@/platform/position/background-position';
import { type Fix, Position, PositionFailure, rounded } from '@/platform/position/position';
import { GeoproviderProvider } from '@/providers/places/geoprovider';
import { texts } from '@/providers/texts/language';
import { Overlays } from '@/providers/screens/overlays';
import { Session, throwIfEnded } from '@/providers/session/session';

/** From here on no place can be told from its neighbours, in metres. A phone that gives its app only an idea is 2 km off. */
const roughly = 1000;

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
      'Nothing was recorded: the app is not allowed to use your location. Please allow it in the settings of your phone.',
      'တည်နေရာ အသုံးပြုခွင့် မရှိသဖြင့် မှတ်တမ်း မတင်ရသေးပါ။ ဖုန်း၏ ဆက်တင်တွင် ခွင့်ပြုပေးပါ။',
    ],
    switchedOff: [
      'Nothing was recorded: the location of your phone is switched off. Please switch it on and try again.',
      'ဖုန်း၏ တည်နေရာ (Location) ပိတ်ထားသဖြင့် မှတ်တမ်း မတင်ရသေးပါ။ ဖွင့်ပြီး ထပ်မံကြိုးစားပါ။',
    ],
    unknown: [
      'Your place is unknown: the app is not allowed to use your location. Please allow it in the settings of your phone.',
      'တည်နေရာ အသုံးပြုခွင့် မရှိပါ။ ဖုန်း၏ ဆက်တင်တွင် ခွင့်ပြုပေးပါ။',
    ],
    off: [
      'Your place is unknown: the location of your phone is switched off.',
      'ဖုန်း၏ တည်နေရာ (Location) ပိတ်ထားပါသည်။ ဖွင့်ပေးပါ။',
    ],
    rough: [
      'Your position is only known roughly. Please allow the app to use your precise location in the settings of your phone.',
      'တည်နေရာကို အကြမ်းဖျင်းသာ သိရပါသည်။ ဖုန်း၏ ဆက်တင်တွင် တိကျသော တည်နေရာ (Precise) ကို ခွင့်ပြုပေးပါ။',
    ],
    notFound: [
      'Nothing was recorded: your position was not found. Please try again.',
      'တည်နေရာ ရှာမတွေ့သဖြင့် မှတ်တမ်း မတင်ရသေးပါ။ ထပ်မံကြိုးစားပါ။',
    ],
  });

  /**
   * A new fix. Without one, nothing can be recorded, and the user has been told why. Nothing is said where it turns out that
   * none is wanted.
   */
  async require(isWanted: Promise<unknown> = Promise.resolve(true)): Promise<Fix | undefined> {
    try {
      const fix = await this.find();
      if (fix.accuracy > roughly) void this.overlays.toast(this.textData().rough, 5000);
      return fix;
    } catch (failure) {
      throwIfEnded(failure);
      if (!(await isWanted)) return undefined;
      const { refused, switchedOff, notFound } = this.textData();
      const reasons: Partial<Record<PositionFailure['reason'], string>> = { refused, 'switched off': switchedOff };
      await this.overlays.toast(reasons[(failure as PositionFailure).reason] ?? notFound, 5000);
      return undefined;
    }
  }

  /** Tells the user how to have a position the next time, where something goes on without one. */
  async explain({ reason }: PositionFailure): Promise<void> {
    const { unknown, off } = this.textData();
    if (reason === 'refused') await this.overlays.toast(unknown, 5000);
    if (reason === 'switched off') await this.overlays.toast(off, 5000);
  }

  /** A new fix, to a tenth of a metre; fails with a `PositionFailure`. */
  async find(timeout?: number): Promise<Fix> {
    const isThere = this.session.asker();
    try {
      const { latitude, longitude, accuracy } = await this.session.stay(this.position.fix({ timeout }));
      // A receiver without a signal may say 0.
      if (!latitude || !longitude) throw new PositionFailure('unavailable');
      this.latest.setLatLng(latitude, longitude);
      return { ...rounded({ latitude, longitude }), accuracy };
    } catch (failure) {
      // The receiver looks on, so that the next attempt finds the position sooner.
      if ((failure as PositionFailure).mayPass && isThere()) this.receiver.start(() => this.receiver.stop());
      throw failure;
    }
  }
}
