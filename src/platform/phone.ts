import { Capacitor } from '@capacitor/core';

/** True in the installed app, false in a browser. */
export const isPhone = Capacitor.isNativePlatform();

export const platformName = Capacitor.getPlatform() as 'android' | 'ios' | 'web';
