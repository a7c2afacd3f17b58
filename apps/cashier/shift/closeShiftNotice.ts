/*
 * Stores one notice for each shift under a key of its own, with an index of the shift ids beside
 * them, so that clearing can find them without listing the storage. A notice is written before its
 * id enters the index, and what is loaded is checked again field by field. Errors of storage or
 * parsing end in a default and don't reach the caller.
 */
import type { CloseShiftNotice } from '../api/outbox/slots';
import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';

const PREFIX = 'meradin-closeshift-notice-v1-';
const INDEX_KEY = 'meradin-closeshift-notice-index-v1';
const INDEXED = 50;

/** A notice only explains: the till works without it, so a store that fails is no reason to stop. */
function quietly<T>(work: () => T, otherwise: T): T {
  try {
    return work();
  } catch {
    return otherwise;
  }
}

function readIndex(): string[] {
  // A missing or damaged index reads as empty, and anything but a string is dropped, since the ids
  // become parts of keys.
  const ids: unknown = quietly(() => JSON.parse(getStringSync(INDEX_KEY) ?? '[]'), []);
  return Array.isArray(ids) ? ids.filter((id) => typeof id === 'string') : [];
}

function writeIndex(ids: string[]): void {
  if (ids.length === 0) deleteSync(INDEX_KEY);
  else setStringSync(INDEX_KEY, JSON.stringify(ids.slice(-INDEXED)));
}

export function saveCloseShiftNotice({ shiftId, kind, countedCash, at }: CloseShiftNotice): void {
  if (!shiftId) return;
  quietly(() => {
    setStringSync(PREFIX + shiftId, JSON.stringify({ v: 1, shiftId, kind, countedCash, at }));
    const ids = readIndex();
    // Saving again for a shift replaces its notice but doesn't list its id twice.
    if (!ids.includes(shiftId)) writeIndex([...ids, shiftId]);
  }, undefined);
}

export function loadCloseShiftNotice(shiftId: string | null | undefined): CloseShiftNotice | null {
  if (!shiftId) return null;
  const stored = quietly(() => JSON.parse(getStringSync(PREFIX + shiftId) ?? 'null'), null);
  // Another version counts as no notice.
  if (stored?.v !== 1 || !stored.shiftId) return null;
  if (stored.kind !== 'auto_closed' && stored.kind !== 'needs_manager_pin') return null;
  const number = (value: unknown) => (typeof value === 'number' ? value : 0);
  return {
    shiftId: stored.shiftId,
    kind: stored.kind,
    countedCash: number(stored.countedCash),
    at: number(stored.at),
  };
}

export function clearCloseShiftNotice(shiftId: string | null | undefined): void {
  if (!shiftId) return;
  quietly(() => {
    deleteSync(PREFIX + shiftId);
    writeIndex(readIndex().filter((id) => id !== shiftId));
  }, undefined);
}

export function clearAllCloseShiftNotices(): void {
  quietly(() => {
    for (const shiftId of readIndex()) deleteSync(PREFIX + shiftId);
    deleteSync(INDEX_KEY);
  }, undefined);
}
