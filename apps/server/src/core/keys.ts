import { randomBytes } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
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
  const made = newKeys();
  const text = JSON.stringify({ signing: made.signing.toString('base64'), pin: made.pin.toString('base64') });
  try {
    writeFileSync(file, text, { flag: 'wx', mode: 0o600 });
    return made;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error;
  }
  const { signing, pin } = JSON.parse(readFileSync(file, 'utf8')) as Record<keyof Keys, string>;
  const keys = { signing: Buffer.from(signing, 'base64'), pin: Buffer.from(pin, 'base64') };
  if (keys.signing.length < 32 || keys.pin.length < 32) throw new Error(`${file} is damaged`);
  return keys;
}
