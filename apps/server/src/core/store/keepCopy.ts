import {
  closeSync,
  copyFileSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readdirSync,
  renameSync,
  rmSync,
} from 'node:fs';
import { basename, dirname, join } from 'node:path';
import type { DatabaseSyncInstance } from '@photostructure/sqlite';

const KEPT = 3;
/** Ends the name of a copy that isn't whole yet: nobody may take it for one. */
const UNFINISHED = '.part';

/**
 * Before an update changes the data file: a folder that the server starts with as it stands, should something have gone
 * wrong. Throws when there is no room for it, and the file then stays as it is.
 */
export function keepCopy(sql: DatabaseSyncInstance, file: string): void {
  const home = dirname(file);
  const copies = join(home, 'copies');
  const done = join(copies, new Date().toISOString().replace(/[:.]/g, '-'));
  const folder = `${done}${UNFINISHED}`;
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  try {
    sql.prepare('VACUUM INTO ?').run(join(folder, basename(file)));
    // Without them, every right PIN would be wrong there.
    const keys = join(home, 'keys.json');
    if (existsSync(keys)) copyFileSync(keys, join(folder, 'keys.json'));
    for (const name of readdirSync(folder)) bringToDisk(join(folder, name));
    move(folder, done);
  } catch (error) {
    rmSync(folder, { recursive: true, force: true });
    throw new Error(
      `an update has to change it, and no copy could be made before: ${(error as Error).message}`,
    );
  }
  const names = readdirSync(copies).sort();
  const whole = names.filter((name) => !name.endsWith(UNFINISHED));
  // The power may have failed during an earlier one.
  const old = [...names.filter((name) => !whole.includes(name)), ...whole.slice(0, -KEPT)];
  for (const name of old) rmSync(join(copies, name), { recursive: true, force: true });
}

/** Virus scanners read what is new, and Windows moves no folder meanwhile. */
function move(from: string, to: string): void {
  for (let tries = 1; ; tries++) {
    try {
      renameSync(from, to);
      return;
    } catch (error) {
      const { code = '' } = error as NodeJS.ErrnoException;
      if (!['EPERM', 'EACCES', 'EBUSY'].includes(code) || tries === 50) throw error;
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 200);
    }
  }
}

function bringToDisk(file: string): void {
  const opened = openSync(file, 'r+');
  fsyncSync(opened);
  closeSync(opened);
}
