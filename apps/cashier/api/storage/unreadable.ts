import { createStore } from '../../platform/createStore';
import { getStringSync, setStringSync } from './fastStorage';
import { OUTBOX_RECOVERY_PREFIX } from './keys';

/** How many stored records this start could not read. They are kept aside; the till tells the cashier. */
export const unreadableRecords = createStore(0, 'device');

let kept = 0;

/** Keeps texts that this version can't use. Throws when the store doesn't take them: then they must stay. */
export function setAside(texts: readonly string[], records = texts.length): void {
  for (const text of texts) {
    const key = `${OUTBOX_RECOVERY_PREFIX}${Date.now()}.${kept++}`;
    setStringSync(key, text);
    if (getStringSync(key) !== text) throw new Error('storage: an unreadable text could not be kept');
  }
  unreadableRecords.set((before) => before + records);
}
