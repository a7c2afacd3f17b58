import { useEffect, useSyncExternalStore } from 'react';
import { createFileCache } from '../api/cache/fileCache';
import { notePartsOf } from './lineNote';

export const RECENT_NOTES_MAX = 6;

const none: readonly string[] = [];
const cache = createFileCache<readonly string[]>({
  name: 'recent-notes',
  field: 'notes',
  isPayload: (value): value is readonly string[] =>
    Array.isArray(value) && value.every((note) => typeof note === 'string'),
});

const recentNotes = (): readonly string[] => cache.peek() ?? none;

/** What guests asked for lately, the last wish first: most of them ask for the same. */
export function useRecentNotes(): readonly string[] {
  useEffect(() => void cache.load(), []);
  return useSyncExternalStore(cache.subscribe, recentNotes, recentNotes);
}

export async function recordRecentNote(note: string): Promise<void> {
  await cache.load();
  const before = recentNotes();
  const after = mergeRecentNotes(before, note);
  if (after.some((each, at) => each !== before[at])) await cache.save(after);
}

export function mergeRecentNotes(list: readonly string[], note: string): string[] {
  const byText = new Map<string, string>();
  for (const each of [...notePartsOf(note), ...list]) {
    const key = each.toLowerCase();
    if (!byText.has(key)) byText.set(key, each);
  }
  return [...byText.values()].slice(0, RECENT_NOTES_MAX);
}
