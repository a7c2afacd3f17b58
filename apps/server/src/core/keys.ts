import { randomBytes } from 'node:crypto';
import {
  closeSync,
  fsyncSync,
  openSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  writeSync,
} from 'node:fs';
import { join } from 'node:path';

export interface Keys {
  /** Signs the bearers. */
  signing: Buffer;
  /** Goes into every PIN's hash: four digits alone would fall to whoever copies the data file. */
  pin: Buffer;
}

export const newKeys = (): Keys => ({ signing: randomBytes(32), pin: randomBytes(32) });

/** The keys of a data folder, made at its first start. Losing them signs everyone out and ends every PIN. */
export function keysOf(dataDir: string): Keys {
  const file = join(dataDir, 'keys.json');
  // An empty file is what a full disk left of an older version's first start: it never held any keys.
  if (!sizeOf(file)) {
    if (sizeOf(join(dataDir, 'meradin.db'))) {
      throw new Error(
        'keys.json is missing, without which no PIN would be right. Copy it back into the folder',
      );
    }
    const made = newKeys();
    writeWhole(
      file,
      JSON.stringify({ signing: made.signing.toString('base64'), pin: made.pin.toString('base64') }),
    );
    return made;
  }
  const { signing, pin } = JSON.parse(readFileSync(file, 'utf8')) as Record<keyof Keys, string>;
  const keys = { signing: Buffer.from(signing, 'base64'), pin: Buffer.from(pin, 'base64') };
  if (keys.signing.length < 32 || keys.pin.length < 32) throw new Error(`${file} is damaged`);
  return keys;
}

const sizeOf = (file: string): number => statSync(file, { throwIfNoEntry: false })?.size ?? 0;

/** Under its name the file is complete or missing, whatever happens meanwhile. */
function writeWhole(file: string, text: string): void {
  const beside = `${file}.new`;
  rmSync(beside, { force: true });
  const opened = openSync(beside, 'wx', 0o600);
  try {
    if (writeSync(opened, text) < text.length) throw new Error('the disk is full');
    fsyncSync(opened);
  } finally {
    closeSync(opened);
  }
  renameSync(beside, file);
}
