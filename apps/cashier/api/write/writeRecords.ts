import { fastStore } from '../../platform/storage/fastStore';
import type { NewOutboxEntry } from '../outbox/queue/entry';
import { sealCredentials } from '../outbox/queue/seal';
import { isEntry } from '../outbox/queue/storedEntries';
import { WRITE_RECORDS_KEY } from '../storage/keys';
import { createListStore } from '../storage/listStore';
import { setAside } from '../storage/unreadable';

/**
 * Lines on their way from the cart to the server, paid or sent to the kitchen, and changes of a bill. Nobody is known to
 * hold them yet, and the program may end right now.
 */
export interface WriteRecord {
  /** What the next start puts into the queue. The server takes it once, however often it comes. */
  entry: NewOutboxEntry;
  outletId: string;
  /** They leave the cart that a restart brings back. */
  lineIds: readonly string[];
}

const list = createListStore(fastStore, WRITE_RECORDS_KEY, () => {});

/** Stored before the first request goes out. Rejects when the device can't keep it. */
export async function keepRecord(record: WriteRecord): Promise<void> {
  if (slotsOf(record.entry.clientEventId).length === 0) {
    const entry = await sealCredentials(record.entry);
    list.append(JSON.stringify({ ...record, entry }));
  }
  if (!(await fastStore.commitsSaved())) throw new Error('records: the device could not keep a write');
}

/** The server has answered, or the queue holds it. Should the record stay, a start only sends the same once more. */
export function dropRecord(clientEventId: string): void {
  try {
    list.edit(slotsOf(clientEventId).map((slot) => [slot, null]));
  } catch (error) {
    console.warn('records: a settled write stayed', error);
  }
}

export const writeRecords = (): WriteRecord[] => readRecords().map(({ record }) => record);

/** One that can't be read must not take the others along: each payment looks through them. */
const readRecords = () =>
  list.items().flatMap(({ slot, text }) => {
    const record = recordIn(text);
    return record ? [{ slot, record }] : [];
  });

function recordIn(text: string): WriteRecord | null {
  try {
    const record: WriteRecord | null = JSON.parse(text);
    return isEntry(record?.entry) && Array.isArray(record?.lineIds) ? record : null;
  } catch {
    return null;
  }
}

/** Keeps what this version can't read out of the way, and lets the till tell people. */
export function setUnreadableAside(): void {
  const unreadable = list.items().filter(({ text }) => !recordIn(text));
  if (unreadable.length === 0) return;
  setAside(unreadable.map(({ text }) => text));
  list.edit(unreadable.map(({ slot }) => [slot, null]));
}

const slotsOf = (clientEventId: string) =>
  readRecords()
    .filter(({ record }) => record.entry.clientEventId === clientEventId)
    .map(({ slot }) => slot);
