import { copyFileSync, existsSync, globSync, readFileSync, writeFileSync } from 'node:fs';
import { chromium } from 'playwright';
import config from '../capacitor.config.ts';
import { release } from '../src/settings.ts';
import { findChromium } from './chromium.ts';
import { buildNumber, edit, insert, restore } from './project-files.ts';

const app = 'ios/App/App';

/** Angular builds for no older web view: the app would never get past its start screen there. */
const oldestVersion = 17;

const position = 'Your organisation sees where you check in, and you see which places are near you.';
const calendar = 'My Day copies the events of your calendar into your log, which your organisation can read.';
const photos = 'You can send pictures with check-ins and requests, and pictures and videos in chats.';

/** What the phone tells its user when it asks for a permission. */
const usageTexts = {
  NSCalendarsFullAccessUsageDescription: calendar,
  NSCalendarsUsageDescription: calendar,
  NSCameraUsageDescription: 'The camera scans QR codes and takes the pictures and videos that you send.',
  NSContactsUsageDescription: 'Your contacts show beside your colleagues, so that you can call them or chat with them.',
  NSLocationAlwaysAndWhenInUseUsageDescription: position,
  NSLocationWhenInUseUsageDescription: position,
  NSMicrophoneUsageDescription:
    'The microphone takes your voice commands, your voice messages and the sound of your videos.',
  NSPhotoLibraryAddUsageDescription: 'You can save the pictures of your chats.',
  NSPhotoLibraryUsageDescription: photos,
  // Nothing asks for reminders, but Apple takes no app without a reason where a plugin could read them.
  NSRemindersUsageDescription: calendar,
  NSSpeechRecognitionUsageDescription: 'Your voice commands are turned into text.',
};

/** Hands pushes, and the phone's address for them, on to Firebase's plugin. */
const pushHandlers = `
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }

    func application(_ application: UIApplication, didReceiveRemoteNotification userInfo: [AnyHashable: Any],
                     fetchCompletionHandler completionHandler: @escaping (UIBackgroundFetchResult) -> Void) {
        NotificationCenter.default.post(name: Notification.Name("didReceiveRemoteNotification"),
                                        object: completionHandler, userInfo: userInfo)
    }`;

/** Has the app's requests sent by a plugin that keeps long keys, and the tap that starts the app heard in time. */
const additions = ['LongKeys', 'FirstTap'].map((name) => readFileSync(`phone/${name}.swift`, 'utf8')).join('');

/** Sets what Capacitor's template leaves to the app. */
export async function setUpIos(forSandbox: boolean): Promise<void> {
  restore('ios', ...['Info.plist', 'AppDelegate.swift', 'SceneDelegate.swift'].map((name) => `App/App/${name}`));
  edit(`${app}/Info.plist`, (text) => {
    const usages = Object.entries(usageTexts).map(([key, usage]) => `\t<key>${key}</key>\n\t<string>${usage}</string>`);
    // Plain http to this computer alone is for builds that talk to the sandbox. Beside that key, iPhones ignore the other one.
    const plainHttp = forSandbox ? 'NSAllowsLocalNetworking' : 'NSAllowsArbitraryLoads';
    const isAllowed = forSandbox || release.plainHttpAllowed;
    const network = `\t<key>NSAppTransportSecurity</key>\n\t<dict><key>${plainHttp}</key><${isAllowed}/></dict>`;
    // SceneDelegate makes the app's only window.
    const ownWindow = text.replace(/\s*<key>UI(Scene|Main)StoryboardFile<\/key>\s*<string>Main<\/string>/g, '');
    return insert(ownWindow.replace('My App', config.appName), '</dict>', ...usages, network);
  });
  edit(`${app}/AppDelegate.swift`, (text) =>
    insert(insert(text, '        return true', '        FirstTap.shared.listen()'), '}', pushHandlers),
  );
  edit(
    `${app}/SceneDelegate.swift`,
    (text) => text.replace('CAPBridgeViewController()', 'ViewController()') + additions,
  );
  edit('ios/App/App.xcodeproj/project.pbxproj', (text) => {
    const project = text
      .replace(/IPHONEOS_DEPLOYMENT_TARGET = .*/g, `IPHONEOS_DEPLOYMENT_TARGET = ${oldestVersion}.0;`)
      .replace(/PRODUCT_BUNDLE_IDENTIFIER = .*/g, `PRODUCT_BUNDLE_IDENTIFIER = ${config.appId};`)
      .replace(/CURRENT_PROJECT_VERSION = .*/g, `CURRENT_PROJECT_VERSION = ${buildNumber()};`)
      .replace(/MARKETING_VERSION = .*/g, `MARKETING_VERSION = ${release.version1};`);
    return addPushes(addFile(project, 'PrivacyInfo.xcprivacy', 1));
  });
  edit('ios/App/CapApp-SPM/Package.swift', (text) => text.replace(/\.iOS\(.*?\)/, `.iOS(.v${oldestVersion})`));
  await drawIcons();
}

/** Lets the app register for pushes, where Firebase's settings are there: Apple has such an app signed by a paying team. */
function addPushes(project: string): string {
  if (!existsSync('phone/GoogleService-Info.plist')) return project;
  copyFileSync('phone/App.entitlements', `${app}/App.entitlements`);
  return addFile(project, 'GoogleService-Info.plist', 2).replace(
    /(CODE_SIGN_ENTITLEMENTS = .*\s+)?(OTHER_LDFLAGS = .*\s+)?INFOPLIST_FILE/g,
    'CODE_SIGN_ENTITLEMENTS = App/App.entitlements;\n\t\t\t\tOTHER_LDFLAGS = "$(inherited) -ObjC";\n\t\t\t\tINFOPLIST_FILE',
  );
}

/**
 * Puts a file of `phone/` into the app. Xcode's project names it wherever it names config.xml, under numbers of its own.
 */
function addFile(project: string, name: string, number: number): string {
  copyFileSync(`phone/${name}`, `${app}/${name}`);
  if (project.includes(name)) return project;
  return project.replace(/.*\bconfig\.xml\b.*\n/g, (line) => {
    return line + line.replaceAll('config.xml', name).replaceAll('203C412B', `0000000${number}`);
  });
}

/** The app's icon and its start screen, from `phone/icon.svg`. */
async function drawIcons(): Promise<void> {
  const icon = readFileSync('phone/icon.svg', 'utf8');
  const browser = await chromium.launch({ executablePath: await findChromium() });
  const page = await browser.newPage();
  const draw = async (size: number, viewBox: string) => {
    await page.setViewportSize({ width: size, height: size });
    await page.setContent(`<body style="margin: 0">${icon.replace(/viewBox="[^"]+"/, `viewBox="${viewBox}"`)}`);
    return page.screenshot();
  };
  writeFileSync(`${app}/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png`, await draw(1024, '18 18 72 72'));
  const startScreen = await draw(2732, '-96 -96 300 300');
  for (const file of globSync(`${app}/Assets.xcassets/Splash.imageset/*.png`)) writeFileSync(file, startScreen);
  await browser.close();
}
