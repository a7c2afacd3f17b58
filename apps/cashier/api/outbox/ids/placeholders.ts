import { mapTexts } from './mapTexts';

/**
 * What a record made on the device is called until the server has given it an id:
 * bills, customers, shifts, staff and bundles "…-local-…", the players of a rental "local:…".
 */
const PLACEHOLDER = /^(?:(?:sale|tab|cust|shift|staff|bslot|bopt)-local-|local:)\S+$/;

export const isPlaceholderId = (id: string | null | undefined): boolean => !!id && PLACEHOLDER.test(id);

const known = new WeakMap<object, readonly string[]>();
const none: readonly string[] = [];

/** The local ids that an entry names or makes, remembered: entries never change, a change makes a new one. */
export function placeholdersIn(entry: object): readonly string[] {
  let found = known.get(entry);
  if (!found) {
    const ids = new Set<string>();
    collect(entry, ids);
    found = ids.size ? [...ids] : none;
    known.set(entry, found);
  }
  return found;
}

function collect(value: unknown, ids: Set<string>) {
  if (typeof value === 'string') {
    if (PLACEHOLDER.test(value)) ids.add(value);
  } else if (value !== null && typeof value === 'object') {
    for (const key in value) collect((value as Record<string, unknown>)[key], ids);
  }
}

/**
 * Every text in the list's entries that is the id `from`, at any depth, becomes `to`.
 * Changes the list, not the entries: a changed entry is replaced. Answers how many were.
 */
export function rewriteSubsequent<Entry extends object>(list: Entry[], from: string, to: string): number {
  const mayName = isPlaceholderId(from) ? (entry: Entry) => placeholdersIn(entry).includes(from) : () => true;
  let changed = 0;
  list.forEach((entry, index) => {
    if (!mayName(entry)) return;
    const rewritten = mapTexts(entry, (text) => (text === from ? to : text));
    if (rewritten === entry) return;
    list[index] = rewritten;
    changed += 1;
  });
  return changed;
}
