import type { CapacitorConfig } from '@capacitor/cli';
import { release } from './src/settings.ts';

export default {
  appId: release.storeID || 'org.example.vantor',
  appName: 'Vantor',
  webDir: 'dist',
  android: { allowMixedContent: release.plainHttpAllowed },
  // Capacitor would write every call of a plugin to the phone's log, with the session in it.
  loggingBehavior: 'none',
  plugins: {
    CapacitorHttp: { enabled: true },
    CapacitorSQLite: {
      // Otherwise it wants a key of Android's keystore as it loads, and does nothing on a phone whose keystore fails.
      androidIsEncryption: false,
      // Elsewhere an iPhone's backups would hold it: whoever can read those could read conversations, too.
      iosDatabaseLocation: 'Library/CapacitorDatabase',
    },
    // A push that arrives while the app is open changes its counts only, on iPhones as on Android.
    FirebaseMessaging: { presentationOptions: [] },
    // Android 12 and 13 can crash where an app fades its start screen out itself.
    SplashScreen: { launchAutoHide: false, launchFadeOutDuration: 0 },
  },
  experimental: {
    ios: {
      spm: {
        // Xcode would otherwise take these plugins for Firebase's own packages of the same names.
        packageOptions: {
          '@capacitor-firebase/analytics': { symlink: true },
          '@capacitor-firebase/messaging': { symlink: true },
        },
      },
    },
  },
} satisfies CapacitorConfig;
