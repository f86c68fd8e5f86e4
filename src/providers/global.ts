import { InjectionToken } from '@angular/core';
import { release, sandbox, type Settings } from '@/settings';

/** The app's settings. */
export const Global = new InjectionToken<Settings>('Global', {
  factory: () => (SANDBOX ? sandbox(location.hostname, SANDBOX) : release),
});
