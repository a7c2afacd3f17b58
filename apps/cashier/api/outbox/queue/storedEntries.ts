import type { ListItem, ListStore } from '../../storage/listStore';
import type { OutboxEntry } from './entry';
import { isWhole } from './kinds';

/** An event id names one write, but a write of another kind may have taken the same. */
export const entryKey = ({ kind, clientEventId }: Pick<OutboxEntry, 'kind' | 'clientEventId'>) =>
  `${kind} ${clientEventId}`;

/** Kinds that this version doesn't know are kept as well: a newer one may have written them. */
export function isEntry(value: unknown): value is OutboxEntry {
  const { kind, clientEventId, enqueuedAt } = (value ?? {}) as Partial<OutboxEntry>;
  const isNamed = [kind, clientEventId, enqueuedAt].every((field) => typeof field === 'string');
  return isNamed && isWhole(value as OutboxEntry);
}

/**
 * Keeps a stored list like the one in memory, writing only what differs.
 * Entries never change, so the very same object is known to be stored already.
 */
export function createStoredEntries(list: ListStore) {
  /** What the store holds, also after a call that failed half way. */
  const slots = new Map<OutboxEntry, number>();

  function replace(versions: readonly (readonly [former: OutboxEntry, entry: OutboxEntry])[]) {
    list.edit(versions.map(([former, entry]) => [slots.get(former)!, JSON.stringify(entry)]));
    for (const [former, entry] of versions) {
      slots.set(entry, slots.get(former)!);
      slots.delete(former);
    }
  }

  function append(entries: readonly OutboxEntry[]) {
    const added = list.append(...entries.map((entry) => JSON.stringify(entry)));
    entries.forEach((entry, index) => {
      slots.set(entry, added[index]!);
    });
  }

  function remove(entries: readonly OutboxEntry[]) {
    list.edit(entries.map((entry) => [slots.get(entry)!, null]));
    for (const entry of entries) slots.delete(entry);
  }

  return {
    append,

    /** Throws while the store is not open. */
    load(): { entries: OutboxEntry[]; unreadable: ListItem[] } {
      const unreadable: ListItem[] = [];
      slots.clear();
      for (const item of list.items()) {
        const entry = readEntry(item.text);
        if (entry) slots.set(entry, item.slot);
        else unreadable.push(item);
      }
      return { entries: [...slots.keys()], unreadable };
    },

    /** Stores what is new in the list, and answers the function that removes what is no longer in it. */
    store(next: readonly OutboxEntry[]): () => void {
      const staying = new Set(next);
      const leaving = new Map<string, OutboxEntry>();
      for (const entry of slots.keys()) if (!staying.has(entry)) leaving.set(entryKey(entry), entry);

      const changed: [former: OutboxEntry, entry: OutboxEntry][] = [];
      const added: OutboxEntry[] = [];
      for (const entry of next) {
        if (slots.has(entry)) continue;
        const former = leaving.get(entryKey(entry));
        if (former) changed.push([former, entry]);
        else added.push(entry);
        leaving.delete(entryKey(entry));
      }
      replace(changed);
      append(added);
      return () => remove([...slots.keys()].filter((entry) => !staying.has(entry)));
    },

    removeItems: (items: readonly ListItem[]) => list.edit(items.map(({ slot }) => [slot, null])),
  };
}

function readEntry(text: string): OutboxEntry | null {
  try {
    const value: unknown = JSON.parse(text);
    return isEntry(value) ? value : null;
  } catch {
    return null;
  }
}
