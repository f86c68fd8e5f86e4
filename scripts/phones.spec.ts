import assert from 'node:assert/strict';
import { cpSync, globSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { after, before, test } from 'node:test';
import { release } from '../src/settings.ts';
import { versionCode } from './android-project.ts';
import { type Platform, preparePhoneProject } from './phone-project.ts';
import { edit } from './project-files.ts';

/** What plugins can ask for and this app does without. */
const unused = [
  // The calendar is only read.
  'NSCalendarsWriteOnlyAccessUsageDescription',
  'NSRemindersFullAccessUsageDescription',
  'android.permission.WRITE_CALENDAR',
  // Nothing opens by a face.
  'NSFaceIDUsageDescription',
  // Where a picture was taken is not looked up.
  'android.permission.ACCESS_MEDIA_LOCATION',
  // Pictures are saved to the app's own album; the gallery is not read.
  'android.permission.READ_MEDIA_IMAGES',
  'android.permission.READ_MEDIA_VIDEO',
  // A voice message is recorded in the foreground.
  'android.permission.FOREGROUND_SERVICE',
  'android.permission.FOREGROUND_SERVICE_MICROPHONE',
  'android.permission.WAKE_LOCK',
];

/** What the plugins of the scanner and the phone book need without saying so in their instructions. */
const unsaid = {
  android: ['android.permission.CAMERA', 'android.permission.READ_CONTACTS'],
  ios: ['NSContactsUsageDescription'],
};

const names = { android: /android\.permission\.\w+/g, ios: /NS\w+UsageDescription|NSPrivacyAccessedAPICategory\w+/g };

/** Lines that an older version of the app has written otherwise, or that were made for another app's id. */
const former = {
  android: [
    { file: 'app/src/main/AndroidManifest.xml', line: /(READ_EXTERNAL_STORAGE.*)32/, was: '$129' },
    { file: 'app/src/main/java/**/MainActivity.java', line: /^package .*/, was: 'package org.other;' },
    { file: 'app/build.gradle', line: /namespace = .*/, was: 'namespace = "org.other"' },
  ],
  ios: [{ file: 'App/App/SceneDelegate.swift', line: /: CAPPlugin, CAPBridgedPlugin/, was: ': CAPPlugin' }],
};

const folder = mkdtempSync(join(tmpdir(), 'phones-'));

before(() => {
  for (const name of ['capacitor.config.ts', 'node_modules', 'package.json', 'src']) {
    symlinkSync(resolve(name), join(folder, name));
  }
  cpSync('phone', join(folder, 'phone'), { recursive: true });
  process.chdir(folder);
  mkdirSync('dist');
  writeFileSync('dist/index.html', '<head></head>');
  writeFileSync('phone/GoogleService-Info.plist', '');
});

after(() => rmSync(folder, { recursive: true }));

for (const platform of ['android', 'ios'] satisfies Platform[]) {
  const settings = () => read(`${platform}/**/{AndroidManifest.xml,plain_http.xml,Info.plist,PrivacyInfo.xcprivacy}`);

  test(`the ${platform} project is made without a warning and asks for all that the plugins need, and no more`, async () => {
    assert.deepEqual(await preparePhoneProject(platform, false), []);
    const needed = new Set([...demands(platform), ...unsaid[platform], ...broughtAlong(platform)]);
    const asked = new Set([...(settings().match(names[platform]) ?? []), ...broughtAlong(platform)]);
    assert.deepEqual(asked, needed);
  });

  test(`the ${platform} project of an older version becomes as a new one, and plain http is for sandbox builds alone`, async () => {
    const texts = () => settings() + read(`${platform}/**/*.{gradle,java,swift,pbxproj}`);
    const ofRelease = texts();
    for (const { file, line, was } of former[platform]) {
      const before = texts();
      edit(globSync(`${platform}/${file}`)[0], (text) => text.replace(line, was));
      assert.notEqual(texts(), before);
    }
    await preparePhoneProject(platform, true);
    assert.match(settings(), /<base-config cleartextTrafficPermitted="true"|NSAllowsLocalNetworking<\/key><true/);
    await preparePhoneProject(platform, false);
    assert.equal(texts(), ofRelease);
  });
}

test("the Android app sends its requests by the plugin that repeats none, in place of Capacitor's", () => {
  const activity = read('android/**/MainActivity.java');
  assert.equal(
    activity.match(/extends BridgeActivity \{\n {4}\{ registerPlugin\(phone\.HttpOnce\.class\); \}\n\}/g)?.length,
    1,
  );
  assert.match(read('android/app/src/main/java/phone/HttpOnce.java'), /@CapacitorPlugin\(name = "CapacitorHttp"\)/);
});

test('a tap on a push opens the Android app by the name that servers give it', () => {
  const [activity] = read('android/app/src/main/AndroidManifest.xml').match(/<activity[^]*<\/activity>/)!;
  assert.equal(activity.match(/FCM_PLUGIN_ACTIVITY" \/>\s+<category .*DEFAULT"/g)?.length, 1);
});

test('an Android phone that was set up from another one gets an id of its own for pushes', () => {
  assert.match(read('android/app/src/main/AndroidManifest.xml'), /<application[^>]*dataExtractionRules="@xml\/moving"/);
  assert.match(
    read('android/app/src/main/res/xml/moving.xml'),
    /<device-transfer>\s+<exclude domain="file" path="\." \/>/,
  );
});

test('the Android app has the library that Google Play accepts, once', () => {
  assert.equal(read('android/app/build.gradle').match(/datastore-preferences:1\.2\.1/g)?.length, 1);
});

test('version 2.2 of the Android app counts as newer than 2.1.71', () => {
  assert.ok(versionCode('2.2') > versionCode('2.1.71'));
});

test('released apps say of plain http what the settings do: Android 8 would allow it, and iPhones heed one key alone', () => {
  const { plainHttpAllowed } = release;
  for (const build of ['debug', 'release']) {
    assert.match(read(`android/app/src/${build}/AndroidManifest.xml`), /networkSecurityConfig="@xml\/plain_http"/);
    const rules = read(`android/app/src/${build}/res/xml/plain_http.xml`);
    assert.ok(rules.includes(`<base-config cleartextTrafficPermitted="${plainHttpAllowed}"`));
    // A web view can fetch the certificate that a server has left out.
    assert.match(rules, /<domain-config cleartextTrafficPermitted="true">[^]*>lencr\.org</);
  }
  const keys = `<dict><key>NSAllowsArbitraryLoads</key><${plainHttpAllowed}/></dict>`;
  assert.ok(read('ios/App/App/Info.plist').includes(keys));
});

test("the iPhone's app sends its requests by the plugin that keeps long keys", () => {
  const scene = read('ios/App/App/SceneDelegate.swift');
  assert.match(scene, /rootViewController = ViewController\(\)/);
  assert.equal(scene.match(/registerPluginInstance\(HttpWithLongKeys\(\)\)/g)?.length, 1);
  // A storyboard would open Capacitor's own screen beside it.
  assert.doesNotMatch(read('ios/App/App/Info.plist'), /<string>Main</);
});

test("the iPhone's app listens for the tap that starts it before its launch ends", () => {
  assert.match(
    read('ios/App/App/AppDelegate.swift'),
    /didFinishLaunching[^}]*FirstTap\.shared\.listen\(\)\s+return true/,
  );
  assert.match(read('ios/App/App/SceneDelegate.swift'), /FirstTap\.shared\.handOn\(/);
});

test("the iPhone's app takes pushes where Firebase's settings are there", () => {
  const project = read('ios/App/App.xcodeproj/project.pbxproj');
  assert.match(project, /GoogleService-Info\.plist in Resources \*\/,/);
  assert.match(project, /CODE_SIGN_ENTITLEMENTS = App\/App\.entitlements;\s+OTHER_LDFLAGS = .*-ObjC/);
});

/** The permissions, usage texts and reasons that the installed plugins' own instructions name. */
function demands(platform: Platform): string[] {
  return [...new Set(readOfPlugins('README.md').match(names[platform]))].filter((name) => !unused.includes(name));
}

/** The permissions that Android's plugins add to the app by themselves. */
function broughtAlong(platform: Platform): string[] {
  return readOfPlugins('android/src/main/AndroidManifest.xml').match(names[platform]) ?? [];
}

function readOfPlugins(file: string): string {
  const { dependencies } = JSON.parse(readFileSync('package.json', 'utf8'));
  return read(`node_modules/{${Object.keys(dependencies).join(',')}}/${file}`);
}

function read(pattern: string): string {
  return globSync(pattern)
    .map((file) => readFileSync(file, 'utf8'))
    .join('\n');
}
