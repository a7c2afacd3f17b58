import { allOf } from '../../../platform/allOf';
import { createChannel } from '../../../platform/createChannel';
import { deleteSync, getStringSync, quarantineList, queueList } from '../../storage/fastStorage';
import { OUTBOX_LEGACY_KEY } from '../../storage/keys';
import { setAside } from '../../storage/unreadable';
import { removeGoneFiles } from '../files/attachedFiles';
import type { OutboxChange } from '../outcome';
import type { OutboxEntry } from './entry';
import { firstVersionSales } from './firstVersion';
import { salvageRecords } from './salvage';
import { createStoredEntries, entryKey, isEntry } from './storedEntries';

/** The writes that wait for the server, and those that it refused for good. An entry stands in one of them. */
export interface Lists {
  readonly queue: readonly OutboxEntry[];
  readonly quarantine: readonly OutboxEntry[];
}

const storedQueue = createStoredEntries(queueList);
const storedQuarantine = createStoredEntries(quarantineList);
let lists: Lists | null = null;

const changes = createChannel<OutboxChange>('outbox');
/** Hears of every change of the lists, once it is stored. */
export const subscribe = changes.subscribe;

/** Both lists. Throws while the store is not open, which is something else than having no entries. */
export function loadLists(): Lists {
  lists ??= readLists();
  return lists;
}

/** Both lists for showing and counting: empty while the store is not open. */
export function getLists(): Lists {
  try {
    return loadLists();
  } catch (error) {
    console.warn('outbox: the lists can not be read', error);
    return { queue: [], quarantine: [] };
  }
}

/**
 * The one way to change the lists: in one go, on top of what they are now, so that nothing admitted during a
 * wait gets lost. Throws when the store doesn't take the change; the lists are then as before.
 */
export function editLists(edit: (present: Lists) => Partial<Lists>, news?: Partial<OutboxChange>) {
  const before = loadLists();
  const edited = edit(before);
  const after = {
    queue: sameUnlessChanged(before.queue, edited.queue),
    quarantine: sameUnlessChanged(before.quarantine, edited.quarantine),
  };
  const hasChanged = after.queue !== before.queue || after.quarantine !== before.quarantine;
  if (hasChanged) {
    store(after);
    lists = after;
    void removeGoneFiles([...before.queue, ...before.quarantine], [...after.queue, ...after.quarantine]);
  }
  if (hasChanged || news) tell(after, news);
}

function sameUnlessChanged(before: readonly OutboxEntry[], after = before): readonly OutboxEntry[] {
  const isSame = after.length === before.length && after.every((entry, index) => entry === before[index]);
  return isSame ? before : after;
}

/** What `editLists` would do too, without comparing 10,000 entries for each new one. */
export function addToQueue(entry: OutboxEntry) {
  const before = loadLists();
  storedQueue.append([entry]);
  lists = { ...before, queue: [...before.queue, entry] };
  tell(lists);
}

const tell = ({ queue, quarantine }: Lists, news?: Partial<OutboxChange>) =>
  changes.emit({ ...news, count: queue.length, quarantineCount: quarantine.length });

/** What comes is stored before what goes: a power cut in between leaves an entry in both lists, never in none. */
function store({ queue, quarantine }: Lists) {
  const removals = [storedQueue.store(queue), storedQuarantine.store(quarantine)];
  allOf(removals)();
}

function readLists(): Lists {
  const queue = storedQueue.load();
  const quarantine = storedQuarantine.load();
  const legacy = getStringSync(OUTBOX_LEGACY_KEY);
  const { sales, isWhole } = firstVersionSales(legacy ?? '[]');
  const unreadable = [...queue.unreadable, ...quarantine.unreadable].map(({ text }) => text);
  if (!isWhole) unreadable.push(legacy!);

  const found = withoutDoubles({
    queue: [...queue.entries, ...queue.unreadable.flatMap(salvaged), ...sales],
    quarantine: [...quarantine.entries, ...quarantine.unreadable.flatMap(salvaged)].map(withParkedAt),
  });
  try {
    if (unreadable.length > 0) setAside(unreadable);
    store(found);
    storedQueue.removeItems(queue.unreadable);
    storedQuarantine.removeItems(quarantine.unreadable);
    if (legacy !== null) deleteSync(OUTBOX_LEGACY_KEY);
  } catch (error) {
    // Everything still stands where it was found, and the next start tries again.
    console.warn('outbox: the lists could not be tidied', error);
  }
  return found;
}

const salvaged = ({ text }: { text: string }) => salvageRecords(text, isEntry);

/** A cut between the two writes of a move left the entry in both lists. In the queue it gets its answer by itself. */
function withoutDoubles({ queue, quarantine }: Lists): Lists {
  const seen = new Set<string>();
  const isFirst = (entry: OutboxEntry) => {
    const key = entryKey(entry);
    if (seen.has(key)) return false;
    seen.add(key);
    return true;
  };
  return { queue: queue.filter(isFirst), quarantine: quarantine.filter(isFirst) };
}

const withParkedAt = (entry: OutboxEntry): OutboxEntry =>
  entry.parkedAt ? entry : { ...entry, parkedAt: new Date().toISOString() };
