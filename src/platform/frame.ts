import { Service } from '@angular/core';
import { SystemBars, SystemBarsStyle } from '@capacitor/core';
import { isPhone } from '@/platform/phone';

/**
 * What stands around the app on a phone. The strip behind the status bar is drawn by the style sheet or by Android's
 * window, and the keyboard shrinks the app by itself: on iPhones `@capacitor/keyboard` does that, though nothing here
 * calls it. Ionic hears from it when the keyboard comes and goes.
 */
@Service()
export class Frame {
  /** Holds the screen upright and takes the splash screen away: called when the first screen is there. */
  async reveal(): Promise<void> {
    if (!isPhone) return;
    const [{ ScreenOrientation }, { SplashScreen }] = await Promise.all([
      import('@capacitor/screen-orientation'),
      import('@capacitor/splash-screen'),
    ]);
    await Promise.all([
      SystemBars.setStyle({ style: SystemBarsStyle.Dark }),
      ScreenOrientation.lock({ orientation: 'portrait' }),
      SplashScreen.hide(),
    ]);
  }
}
