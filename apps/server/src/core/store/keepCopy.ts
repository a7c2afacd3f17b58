import {
  closeSync,
  copyFileSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readdirSync,
  rmSync,
} from 'node:fs';
import { basename, dirname, join } from 'node:path';
import type { DatabaseSyncInstance } from '@photostructure/sqlite';

const KEPT = 3;

/**
 * Before an update changes the data file: a folder that the server starts with as it stands, should something have gone
 * wrong. Throws when there is no room for it, and the file then stays as it is.
 */
export function keepCopy(sql: DatabaseSyncInstance, file: string): void {
  const home = dirname(file);
  const copies = join(home, 'copies');
  const folder = join(copies, new Date().toISOString().replace(/[:.]/g, '-'));
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  try {
    sql.prepare('VACUUM INTO ?').run(join(folder, basename(file)));
    // Without them, every right PIN would be wrong there.
    const keys = join(home, 'keys.json');
    if (existsSync(keys)) copyFileSync(keys, join(folder, 'keys.json'));
    for (const name of readdirSync(folder)) bringToDisk(join(folder, name));
  } catch (error) {
    rmSync(folder, { recursive: true, force: true });
    throw new Error(
      `an update has to change it, and no copy could be made before: ${(error as Error).message}`,
    );
  }
  const old = readdirSync(copies).sort().slice(0, -KEPT);
  for (const name of old) rmSync(join(copies, name), { recursive: true, force: true });
}

function bringToDisk(file: string): void {
  const opened = openSync(file, 'r+');
  fsyncSync(opened);
  closeSync(opened);
}
