import { chmodSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { nodeTool, root, run } from './run.mjs';

const cwd = `${root}apps/cashier`;
let folder;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'meradin-android-'));
});
afterEach(() => rmSync(folder, { recursive: true }));

/** What the tool answers beside its warnings. */
async function ask(...command) {
  const { output } = await run(nodeTool(...command), { cwd, env: { ...process.env, EXPO_OFFLINE: '1' } });
  return JSON.parse(output.slice(output.indexOf('{"'), output.lastIndexOf('}') + 1));
}

/** The settings of the package, and its manifest as it will be written. */
async function askProject() {
  const { android, _internal } = await ask('expo/bin/cli', 'config', '--type', 'introspect', '--json');
  return { android, manifest: _internal.modResults.android.manifest.manifest };
}

test('the package asks only for what the till uses, and each version counts higher than the last', async () => {
  const { android, manifest } = await askProject();
  const permissions = manifest['uses-permission']
    .map(({ $ }) => $)
    .filter((permission) => permission['tools:node'] !== 'remove')
    .map((permission) => permission['android:name'].replace('android.permission.', ''));
  expect(permissions.sort()).toEqual([
    'CAMERA',
    'INTERNET',
    'READ_EXTERNAL_STORAGE',
    'SCHEDULE_EXACT_ALARM',
    'USE_EXACT_ALARM',
    'VIBRATE',
    'WRITE_EXTERNAL_STORAGE',
  ]);
  expect(manifest.application[0].$['android:allowBackup']).toBe('false');
  expect(android.versionCode).toBeGreaterThanOrEqual(1_000_000);
});

test('the written project has every file that its manifest names, and stays open as a scanner connects', async () => {
  const [application] = (await askProject()).manifest.application;
  expect(application.activity[0].$['android:configChanges']).toMatch(/^keyboard\|.*\|navigation$/);
  const plugin = createRequire(import.meta.url)(`${cwd}/plugins/withShopTablet`);
  const { mods } = plugin({ name: 'Meradin', slug: 'meradin' });
  await mods.android.dangerous({ modRequest: { platformProjectRoot: folder } });
  const named = JSON.stringify(application).matchAll(/@xml\/(\w+)/g);
  expect(Array.from(named, ([, name]) => name)).toEqual(['network_security_config', 'usb_printers']);
  expect(readdirSync(`${folder}/app/src/main/res/xml`)).toEqual([
    'network_security_config.xml',
    'usb_printers.xml',
  ]);
});

test.skipIf(process.platform === 'win32').each([
  ['1.8.0_412', 'This is Java 8,'],
  ['21.0.4', 'This is Java 21,'],
  ['17.0.12', 'The Android SDK is missing'],
])('with Java %s the build says at once: %s', async (version, said) => {
  writeFileSync(`${folder}/java`, `#!/bin/sh\necho 'openjdk version "${version}"' >&2\n`);
  chmodSync(`${folder}/java`, 0o755);
  const env = {
    ...process.env,
    PATH: `${folder}:${process.env.PATH}`,
    ANDROID_HOME: '',
    ANDROID_SDK_ROOT: '',
  };
  const { ok, output } = await run([process.execPath, `${root}scripts/android.mjs`], { env });
  expect([ok, output]).toEqual([false, expect.stringContaining(said)]);
});

test('the package holds what prints, rings and keeps secrets', async () => {
  const { modules } = await ask(
    'expo-modules-autolinking/bin/expo-modules-autolinking.js',
    ...['resolve', '--platform', 'android', '--json'],
  );
  expect(modules.map(({ packageName }) => packageName)).toEqual(
    expect.arrayContaining(['printer-links', 'expo-notifications', 'expo-secure-store', 'expo-sqlite']),
  );
});
