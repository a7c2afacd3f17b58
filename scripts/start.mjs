import './node-version.mjs';
import { needWeb } from './build-web.mjs';
import { installMissing } from './install.mjs';
import { root } from './run.mjs';

await installMissing();
await needWeb();

// The server takes over this process: its signals, its output and its exit code need no messenger.
process.chdir(root);
await import('tsx');
await import('../apps/server/src/main.ts');
