// Builds the Android package of the till: npm run android
import './node-version.mjs';
import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { resolve } from 'node:path';
import { installMissing } from './install.mjs';
import { withProgress } from './progress.mjs';
import { nodeTool, root, run } from './run.mjs';

const app = `${root}apps/cashier/`;
const {
  EXPO_PUBLIC_API_URL: address = '',
  ANDROID_HOME: sdk = process.env.ANDROID_SDK_ROOT ?? '',
  MERADIN_KEY_FILE: keyFile = '',
  MERADIN_KEY_PASSWORD: password,
  MERADIN_KEY_ALIAS: alias,
} = process.env;

const JAVA = /version "(?:1\.)?(\d+)/.exec(
  spawnSync('java', ['-version'], { encoding: 'utf8' }).stderr ?? '',
)?.[1];

const missing = [
  [JAVA, 'Java is missing: install JDK 17.'],
  [
    JAVA === '17',
    `This is Java ${JAVA}, and the package is built with 17 only: install JDK 17, and let PATH name it first.`,
  ],
  [
    sdk && existsSync(sdk),
    'The Android SDK is missing: install Android Studio and set ANDROID_HOME to its SDK.',
  ],
  [
    /^https:\/\/./.test(address),
    'The address of the server is missing: set EXPO_PUBLIC_API_URL, beginning with https://.',
  ],
  [
    keyFile && existsSync(keyFile) && password && alias,
    'The key that signs the package is missing: set MERADIN_KEY_FILE, MERADIN_KEY_ALIAS and MERADIN_KEY_PASSWORD.',
  ],
].find(([isThere]) => !isThere);
if (missing) end(missing[1]);

await installMissing();
const env = { ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' };
// Gradle bundles anew only what changed in the app's own folder, and would keep the program of an older server or package.
const project = ['prebuild', '--platform', 'android', '--clean', '--no-install'];
await step('Writing the Android project', nodeTool('expo/bin/cli', ...project), { cwd: app, env });

// Not as arguments, which every program on the computer can read. A shell between would drop names with dots.
const signing = {
  'store.file': resolve(keyFile),
  'store.password': password,
  'key.alias': alias,
  'key.password': password,
};
for (const [name, value] of Object.entries(signing)) {
  env[`ORG_GRADLE_PROJECT_android.injected.signing.${name}`] = value;
}
const gradle = ['-classpath', 'gradle/wrapper/gradle-wrapper.jar', 'org.gradle.wrapper.GradleWrapperMain'];
const options = [
  '-PreactNativeArchitectures=armeabi-v7a,arm64-v8a',
  // The written project gives classes half of it, and the check at the very end needs more.
  '-Dorg.gradle.jvmargs=-Xmx2g -XX:MaxMetaspaceSize=1g',
];
await step(
  'Building the package (many minutes at first)',
  ['java', ...gradle, 'assembleRelease', ...options],
  { cwd: `${app}android`, env },
);
console.log(`Done: ${app}android/app/build/outputs/apk/release/app-release.apk`);

async function step(title, command, options) {
  const { ok, output } = await withProgress(title, () => run(command, options));
  if (!ok) end(`${output}\nThe package could not be built.`);
}

function end(reason) {
  console.error(reason);
  process.exit(1);
}
