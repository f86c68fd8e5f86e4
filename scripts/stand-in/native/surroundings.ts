import { setTimeout } from 'node:timers/promises';
import type { FirebaseAnalyticsPlugin } from '@capacitor-firebase/analytics';
import type { FirebaseMessagingPlugin } from '@capacitor-firebase/messaging';
import type { AppPlugin } from '@capacitor/app';
import type { ClipboardPlugin } from '@capacitor/clipboard';
import type { SystemBars as SystemBarsPlugin } from '@capacitor/core';
import type { DevicePlugin } from '@capacitor/device';
import type { GeolocationPlugin } from '@capacitor/geolocation';
import type { KeyboardPlugin } from '@capacitor/keyboard';
import type { NetworkPlugin } from '@capacitor/network';
import type { ScreenOrientationPlugin } from '@capacitor/screen-orientation';
import type { SplashScreenPlugin } from '@capacitor/splash-screen';
import type { TextZoomPlugin } from '@capacitor/text-zoom';
import type { BadgePlugin } from '@capawesome/capacitor-badge';
import { type Native, NativeFailure, type Phone } from './native.ts';

/** What the secure sign-ins' own code asks of its native side. */
interface BiometricAuthNative {
  checkBiometry(options: object): Promise<object>;
  internalAuthenticate(options: object): Promise<void>;
}

const kinds = { android: { finger: 3, face: 4 }, ios: { finger: 1, face: 2 } };

const device = {
  android: { model: 'SM-A135F', operatingSystem: 'android', osVersion: '13', manufacturer: 'samsung' },
  ios: { model: 'iPhone13,4', operatingSystem: 'ios', osVersion: '18.1', manufacturer: 'Apple' },
} as const;

/** The phone itself: its sensors, its frame around the app, its network and its notifications. */
export function surroundings({ now, platform }: Phone) {
  const App: Native<AppPlugin> = {
    getState: () => ({ isActive: now.isInFront }),
    minimizeApp: () => void (now.isInFront = false),
  };
  const Badge: Native<BadgePlugin> = {
    checkPermissions: () => ({ display: notifications() }),
    set: ({ count }) => void (now.badge = count),
  };
  const BiometricAuthNative: Native<BiometricAuthNative> = {
    checkBiometry: () => {
      const biometryType = kinds[platform][now.biometry];
      const isStrong = platform === 'ios' || now.biometry === 'finger';
      const answer = { isAvailable: true, strongBiometryIsAvailable: isStrong, deviceIsSecure: true };
      return { ...answer, biometryType, biometryTypes: [biometryType], reason: '', code: '' };
    },
    internalAuthenticate: () => {
      if (!now.isRecognised) throw new NativeFailure('Authentication failed.', 'userCancel');
    },
  };
  const Clipboard: Native<ClipboardPlugin> = { write: () => undefined };
  // An iPhone's bridge hands over all that the page logs.
  const Console: Native<{ log(options: object): Promise<void> }> = { log: () => undefined };
  const Device: Native<DevicePlugin> = {
    getId: () => ({ identifier: `${platform}-a1b2c3d4` }),
    getInfo: () => {
      const { osVersion } = device[platform];
      const version = now.isOlder ? '10' : osVersion;
      return { ...device[platform], osVersion: version, platform, isVirtual: false, webViewVersion: '140' };
    },
  };
  const FirebaseAnalytics: Native<FirebaseAnalyticsPlugin> = { logEvent: () => undefined };
  let address = 1;
  const FirebaseMessaging: Native<FirebaseMessagingPlugin> = {
    requestPermissions: () => ({ receive: notifications() }),
    getToken: () => ({ token: `${platform}-token-${address}` }),
    deleteToken: () => {
      if (now.isOnline) address++;
      // Android does not tell whether it could.
      else if (platform === 'ios') throw new NativeFailure('The Internet connection appears to be offline.');
    },
    createChannel: () => undefined,
    subscribeToTopic: () => undefined,
    unsubscribeFromTopic: () => undefined,
    removeAllDeliveredNotifications: () => undefined,
  };
  const notifications = () => (now.refused.has('notifications') ? 'denied' : 'granted');

  const fix = () => ({
    timestamp: Date.now(),
    coords: { ...now.position, accuracy: 12, altitude: 20, altitudeAccuracy: 5, speed: 0, heading: null },
  });
  /** Where an iPhone was yesterday, which it tells first. */
  const former = () => ({
    timestamp: Date.now() - 86_400_000,
    coords: { ...fix().coords, latitude: 21.9, longitude: 96 },
  });
  /** Android asks its user to switch it on, who does not, and looks all the same. An iPhone says at once that it is off. */
  const getCurrentPosition = async ({ timeout = 10_000 }) => {
    if (platform === 'android' && !now.isLocated) await setTimeout(timeout);
    return findPosition() && (platform === 'ios' ? former() : fix());
  };
  const findPosition = () => {
    if (now.refused.has('location')) throw new NativeFailure('Location permission was denied.', 'OS-PLUG-GLOC-0003');
    if (now.isLocated && !now.isOlder) return fix();
    throw new NativeFailure('No location.', platform === 'ios' ? 'OS-PLUG-GLOC-0007' : 'OS-PLUG-GLOC-0010');
  };
  const locationPermission = () => {
    if (!now.isLocated) throw new NativeFailure('Location services are not enabled.', 'OS-PLUG-GLOC-0007');
    const state = now.refused.has('location') ? ('denied' as const) : ('granted' as const);
    return { location: state, coarseLocation: state };
  };
  const Geolocation: Native<GeolocationPlugin> = {
    checkPermissions: locationPermission,
    requestPermissions: locationPermission,
    getCurrentPosition: getCurrentPosition as never,
    watchPosition: ((_: object, answer: (data: object) => void) => {
      void setTimeout(100).then(() => now.isLocated && answer(fix()));
      return findPosition() && (platform === 'ios' ? former() : fix());
    }) as never,
    clearWatch: () => undefined,
  };
  const Keyboard: Native<KeyboardPlugin> = {
    getResizeMode: () => {
      throw new NativeFailure('Not implemented on Android.', 'UNIMPLEMENTED');
    },
  };
  const Network: Native<NetworkPlugin> = {
    getStatus: () => ({ connected: now.isOnline, connectionType: now.isOnline ? 'wifi' : 'none' }),
  };
  const ScreenOrientation: Native<ScreenOrientationPlugin> = { lock: () => undefined };
  const SplashScreen: Native<SplashScreenPlugin> = { hide: () => void (now.isCovered = false) };
  const SystemBars: Native<typeof SystemBarsPlugin> = { setStyle: () => undefined };
  const TextZoom: Native<TextZoomPlugin> = {
    getPreferred: () => ({ value: now.letters }),
    set: ({ value }) => void (now.textZoom = value),
  };

  return {
    App,
    Badge,
    BiometricAuthNative,
    Clipboard,
    Console,
    Device,
    FirebaseAnalytics,
    FirebaseMessaging,
    Geolocation,
    Keyboard,
    Network,
    ScreenOrientation,
    SplashScreen,
    SystemBars,
    TextZoom,
  };
}
