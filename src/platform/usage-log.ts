import { Service } from '@angular/core';
import { registerPlugin } from '@capacitor/core';
import type { FirebaseAnalyticsPlugin } from '@capacitor-firebase/analytics';
import { isPhone } from '@/platform/phone';

/** The package itself would bring Firebase's browser library along. */
const analytics = registerPlugin<FirebaseAnalyticsPlugin>('FirebaseAnalytics');

/** Counts what is used in the app. An install without Firebase's settings counts nothing. */
@Service()
export class EventLoggerProvider {
  async logButton(name: string, details: Record<string, string | number> = {}): Promise<void> {
    if (isPhone) await analytics.logEvent({ name, params: details }).catch(() => undefined);
  }
}
