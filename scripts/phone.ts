import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import { build } from './build.ts';
import { type Platform, preparePhoneProject } from './phone-project.ts';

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
const forward = sandboxPort && platform === 'android' ? [`--forwardPorts=${sandboxPort}:${sandboxPort}`] : [];
const runOptions = [...forward, ...options.filter((option) => option !== '--release')];
const { status } = spawnSync(`cap run ${platform} --no-sync ${runOptions.join(' ')}`, {
  shell: true,
  stdio: 'inherit',
});
process.exitCode = status ?? 1;

function missingForAndroid(): string[] {
  const { env } = process;
  const home = homedir();
  const usual = [`${home}/Library/Android/sdk`, `${home}/Android/Sdk`, `${home}/AppData/Local/Android/Sdk`];
  // Gradle looks nowhere else.
  env['ANDROID_HOME'] ||= env['ANDROID_SDK_ROOT'] || usual.find(existsSync) || '';
  const java = spawnSync(env['JAVA_HOME'] ? `${env['JAVA_HOME']}/bin/java` : 'java', ['-version'], {
    encoding: 'utf8',
  });
  const [, javaVersion = 0] = java.stderr?.match(/version "(\d+)/) ?? [];
  return [
    ...(Number(javaVersion) !== 21 ? ['Java 21: install that JDK, or name its folder in JAVA_HOME'] : []),
    ...(existsSync(env['ANDROID_HOME'])
      ? []
      : ["Android's SDK: install Android Studio, or name its SDK in ANDROID_HOME"]),
  ];
}

function missingForIos(): string[] {
  if (process.platform !== 'darwin') return ['a Mac: Xcode, which builds iPhone apps, runs nowhere else'];
  const xcode = spawnSync('xcodebuild', ['-version']);
  return xcode.status === 0 ? [] : ['Xcode: install it from the App Store and open it once'];
}
