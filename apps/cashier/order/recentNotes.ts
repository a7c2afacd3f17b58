import { useEffect, useMemo, useSyncExternalStore } from 'react';
import { createFileCache } from '../api/cache/fileCache';
import { notePartsOf } from './lineNote';

export const RECENT_NOTES_MAX = 6;
/** Of all items together. */
const KEPT = 60;

/** One wish, and the items that it was written for. */
interface RecentNote {
  text: string;
  itemIds: readonly string[];
}

const none: readonly RecentNote[] = [];
const cache = createFileCache<readonly RecentNote[]>({ name: 'recent-wishes', field: 'notes' });
const recentNotes = (): readonly RecentNote[] => cache.peek() ?? none;

/** What guests asked for lately, the last wish first: most of them ask for the same. */
export function useRecentNotes(itemId: string): readonly string[] {
  useEffect(() => void cache.load(), []);
  const all = useSyncExternalStore(cache.subscribe, recentNotes);
  return useMemo(() => notesFor(all, itemId), [all, itemId]);
}

/** A name on a cake is nobody's wish for a cup. What was asked for with two items is asked for with others, too. */
export const notesFor = (all: readonly RecentNote[], itemId: string): string[] =>
  all
    .filter(({ itemIds }) => itemIds.length > 1 || itemIds.includes(itemId))
    .slice(0, RECENT_NOTES_MAX)
    .map(({ text }) => text);

export const recordRecentNote = (note: string, itemId: string): Promise<void> =>
  cache.edit((known = none) => (note.trim() ? mergeRecentNotes(known, note, itemId) : undefined));

export function mergeRecentNotes(list: readonly RecentNote[], note: string, itemId: string): RecentNote[] {
  const keyOf = (text: string) => text.toLowerCase();
  const written = new Map(notePartsOf(note).map((text) => [keyOf(text), text]));
  const before = new Map(list.map((each) => [keyOf(each.text), each.itemIds]));
  const latest = [...written].map(([key, text]) => ({
    text,
    itemIds: [...new Set([itemId, ...(before.get(key) ?? [])])].slice(0, 2),
  }));
  return [...latest, ...list.filter(({ text }) => !written.has(keyOf(text)))].slice(0, KEPT);
}
