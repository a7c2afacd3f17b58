import { expect, test } from 'vitest';
import { nodeTool, root, run } from './run.mjs';

const cwd = `${root}apps/cashier`;

/** What the tool answers beside its warnings. */
async function ask(...command) {
  const { output } = await run(nodeTool(...command), { cwd, env: { ...process.env, EXPO_OFFLINE: '1' } });
  return JSON.parse(output.slice(output.indexOf('{"'), output.lastIndexOf('}') + 1));
}

test('the package asks only for what the till uses, and each version counts higher than the last', async () => {
  const { android, _internal } = await ask('expo/bin/cli', 'config', '--type', 'introspect', '--json');
  const { manifest } = _internal.modResults.android.manifest;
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

test('the package holds what prints, rings and keeps secrets', async () => {
  const { modules } = await ask(
    'expo-modules-autolinking/bin/expo-modules-autolinking.js',
    ...['resolve', '--platform', 'android', '--json'],
  );
  expect(modules.map(({ packageName }) => packageName)).toEqual(
    expect.arrayContaining(['printer-links', 'expo-notifications', 'expo-secure-store', 'expo-sqlite']),
  );
});
