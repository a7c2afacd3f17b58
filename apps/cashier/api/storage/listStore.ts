import type { KeyValueStore } from '../../platform/storage/keyValueStore';

export interface ListItem {
  /** Where the text is kept; stays the same for as long as the text is in the list. */
  slot: number;
  text: string;
}

/**
 * A long list of JSON texts, each under a key of its own: with 10,000 sales in the queue one more still is one
 * small write. Every call is kept as a whole or, when it throws, not at all.
 */
export interface ListStore {
  /** In the order in which they were appended. Throws while the store is not open: that is no empty list. */
  items: () => ListItem[];
  /** Returns the slots, in the order of the texts. */
  append: (...texts: string[]) => number[];
  /** Puts new texts into slots that are in use; null removes one. */
  edit: (changes: Iterable<readonly [slot: number, text: string | null]>) => void;
  /** The list as one JSON array; null when it is empty or the store not open. */
  getText: () => string | null;
  /** Puts the elements of a JSON array in place of all items; any other text becomes the only item. */
  setText: (text: string | null) => void;
}

/** `onEdge` is called when the list gets its first item and when it has lost its last. */
export function createListStore(
  store: Pick<KeyValueStore, 'readRange' | 'commit'>,
  key: string,
  onEdge: () => void,
): ListStore {
  const prefix = `${key}/`;
  let loaded: Map<number, string> | null = null;
  let joined: string | null = null;

  function texts(): Map<number, string> {
    loaded ??= new Map(
      store
        .readRange(prefix)
        .map(([name, text]) => [Number(name.slice(prefix.length)), text] as const)
        .sort(([a], [b]) => a - b),
    );
    return loaded;
  }

  function write(changes: readonly (readonly [slot: number, text: string | null])[]) {
    if (changes.length === 0) return;
    const present = texts();
    const wasEmpty = present.size === 0;
    store.commit(changes.map(([slot, text]) => [prefix + slot, text]));
    for (const [slot, text] of changes) {
      if (text === null) present.delete(slot);
      else present.set(slot, text);
    }
    joined = null;
    if (wasEmpty !== (present.size === 0)) onEdge();
  }

  function freeSlots(count: number): number[] {
    const last = [...texts().keys()].at(-1) ?? 0;
    return Array.from({ length: count }, (_, index) => last + 1 + index);
  }

  return {
    items: () => Array.from(texts(), ([slot, text]) => ({ slot, text })),
    append(...added) {
      const slots = freeSlots(added.length);
      write(slots.map((slot, index) => [slot, added[index]!]));
      return slots;
    },
    edit(changes) {
      const present = texts();
      write([...changes].filter(([slot]) => present.has(slot)));
    },
    getText() {
      try {
        if (texts().size === 0) return null;
      } catch {
        return null;
      }
      joined ??= `[${[...texts().values()].join(',')}]`;
      return joined;
    },
    setText(text) {
      const added = text === null ? [] : elementsOf(text);
      const slots = freeSlots(added.length);
      write([
        ...Array.from(texts().keys(), (slot) => [slot, null] as const),
        ...slots.map((slot, index) => [slot, added[index]!] as const),
      ]);
    },
  };
}

function elementsOf(text: string): string[] {
  try {
    const value: unknown = JSON.parse(text);
    if (Array.isArray(value)) return value.map((element) => JSON.stringify(element));
  } catch {
    // Torn text: whoever reads the list decides what can be saved of it.
  }
  return [text];
}
