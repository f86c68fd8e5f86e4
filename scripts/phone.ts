import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import { build } from './build.ts';
import { type Platform, preparePhoneProject } from './phone-project.ts';

/** Where Android Studio has its own Java, on a Mac and on Windows. */
const studioJava = [
  '/Applications/Android Studio.app/Contents/jbr/Contents/Home',
  'C:/Program Files/Android/Android Studio/jbr',
];

const [platform, ...options] = process.argv.slice(2) as [Platform, ...string[]];
const sandboxPort = options.includes('--release') ? 0 : Number(process.env['SANDBOX_PORT'] ?? 4300);

await build(sandboxPort);
for (const warning of await preparePhoneProject(platform, sandboxPort > 0)) console.warn(warning);
console.log(`The phone project lies in ${platform}/.`);

const pushSettings = { android: 'phone/google-services.json', ios: 'phone/GoogleService-Info.plist' }[platform];
if (!existsSync(pushSettings))
  console.warn(`Without ${pushSettings}, from Firebase's console, the app gets no pushes.`);

const missing = platform === 'android' ? missingForAndroid() : missingForIos();
if (missing.length > 0) {
  console.error(`To run the app, this computer still needs\n${missing.map((tool) => `- ${tool}`).join('\n')}`);
  process.exit(1);
}

if (sandboxPort) console.log('The app talks to the sandbox on this computer: leave "npm start" running.');
if (sandboxPort && platform === 'ios') console.log('A simulator reaches it; an iPhone does not.');
const forward = sandboxPort && platform === 'android' ? [`--forwardPorts=${sandboxPort}:${sandboxPort}`] : [];
const runOptions = [...forward, ...options.filter((option) => option !== '--release')];
const { status } = spawnSync(`cap run ${platform} --no-sync ${runOptions.join(' ')}`, {
  shell: true,
  stdio: 'inherit',
});
process.exitCode = status ?? 1;
if (forward.length > 0) forwardAgain();

/** Where the app takes more than five seconds to show itself, the tool that starts it restarts adb, which forgets the port. */
function forwardAgain(): void {
  const adb = `${process.env['ANDROID_HOME']}/platform-tools/adb`;
  const { stdout } = spawnSync(adb, ['devices'], { encoding: 'utf8' });
  for (const [, phone] of stdout?.matchAll(/^(\S+)\tdevice\b/gm) ?? [])
    spawnSync(adb, ['-s', phone, 'reverse', `tcp:${sandboxPort}`, `tcp:${sandboxPort}`]);
}

function missingForAndroid(): string[] {
  const { env } = process;
  const home = homedir();
  const usual = [`${home}/Library/Android/sdk`, `${home}/Android/Sdk`, `${home}/AppData/Local/Android/Sdk`];
  // Gradle looks nowhere else.
  env['ANDROID_HOME'] ||= env['ANDROID_SDK_ROOT'] || usual.find(existsSync) || '';
  const java = [env['JAVA_HOME'] ?? '', ...studioJava].find(isJava21);
  if (java) env['JAVA_HOME'] = java;
  return [
    ...(java === undefined
      ? ['Java 21: install that JDK, or name its folder in JAVA_HOME; Android Studio has one in "jbr"']
      : []),
    ...(existsSync(env['ANDROID_HOME'])
      ? []
      : ["Android's SDK: install Android Studio, or name its SDK in ANDROID_HOME"]),
  ];
}

/** Whether a folder holds that Java; without a folder, whether it is the one that the shell finds. */
function isJava21(home: string): boolean {
  const { stderr } = spawnSync(home ? `${home}/bin/java` : 'java', ['-version'], { encoding: 'utf8' });
  return /version "21\b/.test(stderr ?? '');
}

function missingForIos(): string[] {
  if (process.platform !== 'darwin') return ['a Mac: Xcode, which builds iPhone apps, runs nowhere else'];
  const { stdout } = spawnSync('xcodebuild', ['-version'], { encoding: 'utf8' });
  const [, major = 0, minor = 0] = stdout?.match(/^Xcode (\d+)\.?(\d*)/) ?? [];
  // Firebase takes no older one.
  const isNewEnough = Number(major) * 100 + Number(minor) >= 2602;
  return isNewEnough
    ? []
    : [
        'Xcode 26.2 or newer: install it from the App Store, open it once, and run "sudo xcode-select -s /Applications/Xcode.app"',
      ];
}
