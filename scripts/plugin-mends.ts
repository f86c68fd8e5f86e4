import { readFileSync, writeFileSync } from 'node:fs';

interface Mend {
  file: string;
  wrong: string;
  right: string;
}

/** What the phones' side of the installed packages does wrong. Each entry goes once a release does without it. */
const mends: Mend[] = [
  // A call that fails would end the app, such as the one for the window to speak to, which Google's app brings.
  {
    file: '@capacitor/android/capacitor/src/main/java/com/getcapacitor/Bridge.java',
    wrong: 'throw new RuntimeException(ex);',
    right: 'call.reject(String.valueOf(ex.getCause()));',
  },
  // Taken away by another thread than the one that draws, the start screen would sometimes stay.
  {
    file: '@capacitor/splash-screen/android/src/main/java/com/capacitorjs/plugins/splashscreen/SplashScreenPlugin.java',
    wrong: '            splashScreen.hide(getSettings(call));',
    right: '            getActivity().runOnUiThread(() -> splashScreen.hide(getSettings(call)));',
  },
  // The phone book is only read, but the plugin would ask for leave to change it too.
  {
    file: '@capacitor-community/contacts/android/src/main/java/getcapacitor/community/contacts/ContactsPlugin.java',
    wrong: 'Manifest.permission.READ_CONTACTS, Manifest.permission.WRITE_CONTACTS }',
    right: 'Manifest.permission.READ_CONTACTS }',
  },
  // An event without a title would end the app.
  {
    file: '@ebarooni/capacitor-calendar/ios/Plugin/Utils/ImplementationHelper.swift',
    wrong: '"title": event.title,',
    right: '"title": event.title ?? "",',
  },
  {
    file: '@ebarooni/capacitor-calendar/ios/Plugin/Utils/ImplementationHelper.swift',
    wrong: '"id": event.eventIdentifier,',
    right: '"id": event.eventIdentifier ?? "",',
  },
  // Servers know an iPhone by the id that older versions of the app have stored, even if that came from the phone before it.
  {
    file: '@capacitor/device/ios/Sources/DevicePlugin/DevicePlugin.swift',
    wrong: '"identifier": uuid.uuidString',
    right: '"identifier": UserDefaults.standard.string(forKey: "CDVUUID") ?? uuid.uuidString',
  },
  // The page would sometimes keep the height that it had above the keyboard.
  {
    file: '@capacitor/keyboard/ios/Sources/KeyboardPlugin/Keyboard.m',
    wrong: 'EventName:@"keyboardDidHide"];\n  [self notify',
    right: 'EventName:@"keyboardDidHide"];\n  [self _updateFrame];\n  [self notify',
  },
];

/** Mends the installed packages before they are built into a phone's app. */
export function mendPlugins(): void {
  for (const { file, wrong, right } of mends) {
    const path = `node_modules/${file}`;
    const text = readFileSync(path, 'utf8');
    if (text.includes(right)) continue;
    if (!text.includes(wrong)) {
      throw new Error(
        `${path} is neither as released nor mended. Run "npm ci", or see whether it still needs "${right.trim()}".`,
      );
    }
    writeFileSync(path, text.replace(wrong, right));
  }
}
