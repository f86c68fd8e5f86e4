import { copyFileSync, existsSync, globSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import config from '../capacitor.config.ts';
import { release } from '../src/settings.ts';
import { buildNumber, edit, insert, restore } from './project-files.ts';

const main = 'android/app/src/main';

/** What the app needs beside the permissions that its plugins bring along. */
const needs = [
  ...['ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION', 'CAMERA', 'READ_CALENDAR', 'READ_CONTACTS'].map(
    (name) => `    <uses-permission android:name="android.permission.${name}" />`,
  ),
  // Up to Android 10 the upload plugin sends no file without these, not even one from the app's own folders. Up to Android 12
  // the file plugin wants the first one to look into the album.
  ...Object.entries({ READ_EXTERNAL_STORAGE: 32, WRITE_EXTERNAL_STORAGE: 29 }).map(
    ([name, last]) =>
      `    <uses-permission android:name="android.permission.${name}" android:maxSdkVersion="${last}" />`,
  ),
  // Google Play would hide the app from tablets that lack one of these.
  ...['camera', 'camera.autofocus', 'location', 'location.gps', 'location.network', 'microphone'].map(
    (name) => `    <uses-feature android:name="android.hardware.${name}" android:required="false" />`,
  ),
  '    <queries><intent><action android:name="android.speech.RecognitionService" /></intent></queries>',
  // Firebase brings it along, and Google Play refuses it in an app that says that it does not advertise.
  '    <uses-permission android:name="com.google.android.gms.permission.AD_ID" tools:node="remove" />',
];

/** Servers name this for the tap on a push, as older versions of the app had it. Without it the tap would do nothing. */
const opensByPush = [
  '            <intent-filter>',
  '                <action android:name="FCM_PLUGIN_ACTIVITY" />',
  '                <category android:name="android.intent.category.DEFAULT" />',
  '            </intent-filter>',
];

/**
 * Where the usual issuers keep their certificates. A web view fetches a missing one by plain http alone, which `learnIssuer` of
 * `replies.ts` waits for. One that was forged on the way would lack its signature. Beside rules for single servers, Android
 * refuses each check of a certificate that names no server: a new library must not make such checks.
 */
const issuers = [
  'amazontrust.com',
  'comodoca.com',
  'digicert.com',
  'entrust.net',
  'geotrust.com',
  'globalsign.com',
  'godaddy.com',
  'lencr.org',
  'pki.goog',
  'rapidssl.com',
  'sectigo.com',
  'ssl.com',
  'starfieldtech.com',
  'thawte.com',
  'usertrust.com',
];

/** The app lies between the status bar and the phone's buttons, whose white signs stand on the window. */
const blackStrip = ['windowBackground', 'statusBarColor'].map(
  (name) => `        <item name="android:${name}">@android:color/black</item>`,
);

/** Sets what Capacitor's template leaves to the app. */
export function setUpAndroid(forSandbox: boolean): void {
  edit('android/variables.gradle', (text) => text.replace(/minSdkVersion = .*/, 'minSdkVersion = 26'));
  // Joining the libraries of this many plugins can take more memory than the template allows.
  edit('android/gradle.properties', (text) => text.replace(/-Xmx\w+/, '-Xmx4g'));
  edit('android/app/build.gradle', (text) =>
    text
      .replace(/applicationId .*/, `applicationId "${config.appId}"`)
      .replace(/namespace = .*/, `namespace = "${config.appId}"`)
      .replace(/versionCode .*/, `versionCode ${versionCode(release.version1)}`)
      .replace(/versionName .*/, `versionName "${release.version1}"`)
      // Firebase asks for an older one, which may not fit phones with large memory pages. Google Play refuses such apps.
      .replace(
        /^dependencies \{\n(    constraints .*\n)?/m,
        "dependencies {\n    constraints { implementation 'androidx.datastore:datastore-preferences:1.2.1' }\n",
      ),
  );
  restore('android', ...['AndroidManifest.xml', 'res/values/styles.xml'].map((name) => `app/src/main/${name}`));
  edit(`${main}/AndroidManifest.xml`, (text) => {
    // A restored copy would hold a session whose key has stayed on the old phone.
    const manifest = text
      .replace('allowBackup="true"', 'allowBackup="false"\n        android:dataExtractionRules="@xml/moving"')
      .replace('<manifest', '$& xmlns:tools="http://schemas.android.com/tools"');
    const pushes = ['icon" android:resource="@drawable/ic_push', 'channel_id" android:value="pushes'].map(
      (line) => `        <meta-data android:name="com.google.firebase.messaging.default_notification_${line}" />`,
    );
    const opened = insert(manifest, '        </activity>', ...opensByPush);
    return insert(insert(opened, '    </application>', ...pushes), '</manifest>', ...needs);
  });
  edit(`${main}/res/values/styles.xml`, (text) => insert(text, '        <item name="windowNoTitle">', ...blackStrip));
  keepPushId();
  sendNothingTwice();
  allowPlainHttp(forSandbox);
  drawIcons();
  const pushSettings = 'phone/google-services.json';
  if (existsSync(pushSettings)) copyFileSync(pushSettings, 'android/app/google-services.json');
}

/** A number that grows with every version, and with every build of one: 2.1.71 begins with 200107101. */
export function versionCode(version: string): number {
  const [major, minor = 0, patch = 0] = version.split('.').map(Number);
  return ((major * 1000 + minor) * 1000 + patch) * 100 + buildNumber();
}

/**
 * From Android 12 on, the app's data move to a new phone all the same. What Firebase knows the old one by must stay there: it
 * takes no second phone with the same. Of the app itself only downloads lie in this folder, which it fetches again.
 */
function keepPushId(): void {
  writeFileSync(
    `${main}/res/xml/moving.xml`,
    `<data-extraction-rules>
    <device-transfer>
        <exclude domain="file" path="." />
        <exclude domain="sharedpref" path="com.google.android.gms.appid.xml" />
    </device-transfer>
</data-extraction-rules>
`,
  );
}

/** Has the app's requests sent by a plugin of its own. */
function sendNothingTwice(): void {
  mkdirSync(`${main}/java/phone`, { recursive: true });
  copyFileSync('phone/HttpOnce.java', `${main}/java/phone/HttpOnce.java`);
  const [activity] = globSync(`${main}/java/**/MainActivity.java`);
  edit(activity, (text) =>
    text
      // An update under another name would take the app's icon off home screens.
      .replace(/^package .*/m, `package ${config.appId};`)
      .replace(/\{[^]*\}/, '{\n    { registerPlugin(phone.HttpOnce.class); }\n}'),
  );
}

/**
 * Unless the settings allow plain http to all, it is for debug builds that talk to the sandbox, and for issuers' certificates.
 * Android 8 allows it to every app that does not refuse it.
 */
function allowPlainHttp(inDebug: boolean): void {
  for (const [build, isAllowed] of Object.entries({
    release: release.plainHttpAllowed,
    debug: inDebug || release.plainHttpAllowed,
  })) {
    const folder = `android/app/src/${build}`;
    mkdirSync(`${folder}/res/xml`, { recursive: true });
    writeFileSync(
      `${folder}/AndroidManifest.xml`,
      `<manifest xmlns:android="http://schemas.android.com/apk/res/android">
    <application android:networkSecurityConfig="@xml/plain_http" />
</manifest>
`,
    );
    writeFileSync(
      `${folder}/res/xml/plain_http.xml`,
      `<network-security-config>
    <base-config cleartextTrafficPermitted="${isAllowed}" />
    <domain-config cleartextTrafficPermitted="true">
${issuers.map((name) => `        <domain includeSubdomains="true">${name}</domain>`).join('\n')}
    </domain-config>
</network-security-config>
`,
    );
  }
}

/** The app's icon, the start screen and the sign of its notifications, from the one shape of `phone/icon.svg`. */
function drawIcons(): void {
  const icon = readFileSync('phone/icon.svg', 'utf8');
  const [, ground] = icon.match(/background: (#\w+)/)!;
  const [, shape] = icon.match(/ d="([^"]+)"/)!;
  const drawing = (margin: number) => `<vector xmlns:android="http://schemas.android.com/apk/res/android"
    android:width="${108 - 2 * margin}dp"
    android:height="${108 - 2 * margin}dp"
    android:viewportWidth="${108 - 2 * margin}"
    android:viewportHeight="${108 - 2 * margin}">
    <group android:translateX="-${margin}" android:translateY="-${margin}">
        <path android:fillColor="#ffffff" android:fillType="evenOdd" android:pathData="${shape}" />
    </group>
</vector>
`;
  writeFileSync(`${main}/res/mipmap-anydpi-v26/ic_launcher_foreground.xml`, drawing(0));
  writeFileSync(`${main}/res/drawable/ic_push.xml`, drawing(28));
  edit(`${main}/res/values/ic_launcher_background.xml`, (text) => text.replace(/#\w{6}/, ground));
  edit(`${main}/res/values/styles.xml`, (text) =>
    text.replace(
      '<item name="android:background">@drawable/splash</item>',
      `<item name="windowSplashScreenBackground">@color/ic_launcher_background</item>
        <item name="windowSplashScreenAnimatedIcon">@mipmap/ic_launcher_foreground</item>`,
    ),
  );
}
