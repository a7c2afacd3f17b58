import './node-version.mjs';
import { buildWeb, isWebBuilt } from './build-web.mjs';
import { installMissing } from './install.mjs';
import { withProgress } from './progress.mjs';
import { root } from './run.mjs';

await installMissing();

if (!isWebBuilt()) {
  const { ok, output } = await withProgress('Building the browser application', buildWeb);
  if (!ok) {
    console.error(`${output}\nThe browser application could not be built.`);
    process.exit(1);
  }
}

// The server takes over this process: its signals, its output and its exit code need no messenger.
process.chdir(root);
await import('tsx');
await import('../apps/server/src/main.ts');
