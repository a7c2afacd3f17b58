import { nodeTool, root, run } from './run.mjs';

/** Bundles the application for `web` or `android` into a folder. */
export function exportBundle(platform, folder) {
  return run(nodeTool('expo/bin/cli', 'export', '--platform', platform, '--output-dir', folder), {
    cwd: `${root}apps/cashier`,
    env: { ...process.env, EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', CI: '1' },
  });
}
