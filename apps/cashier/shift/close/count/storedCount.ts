import { deleteSync, getStringSync, setStringSync } from '../../../api/storage/fastStorage';
import type { DrawerCount } from './drawerCount';

const COUNT_PREFIX = 'meradin.closeShift.count.v1.';
const REVEAL_PREFIX = 'meradin.closeShift.blindReveal.v1.';
const RECOUNTS_PREFIX = 'meradin.closeShift.recountApprovals.v1.';

/** These help a person who counts; a store that fails must not keep the shift from ending. */
function quietly<T>(work: () => T, otherwise: T): T {
  try {
    return work();
  } catch (error) {
    console.warn('close shift: the count could not be kept', error);
    return otherwise;
  }
}

function read(key: string): unknown {
  return quietly(() => JSON.parse(getStringSync(key) ?? 'null'), null);
}

const isCount = (value: unknown): value is DrawerCount =>
  typeof (value as DrawerCount | null)?.total === 'string' &&
  typeof (value as DrawerCount).pieces === 'object';

/** A late guest interrupts the counting: it goes on where it was. */
export function loadCount(shiftId: string): DrawerCount | null {
  const count = read(COUNT_PREFIX + shiftId);
  return isCount(count) ? count : null;
}

export const saveCount = (shiftId: string, count: DrawerCount): void =>
  quietly(() => setStringSync(COUNT_PREFIX + shiftId, JSON.stringify(count)), undefined);

/** What was counted before the cashier knew what should be there. */
export interface BlindReveal {
  counted: number | null;
  count: DrawerCount | null;
  /** What had come into the drawer by then, less what had left it, beside its floats. */
  moved?: number | undefined;
}

export function loadBlindReveal(shiftId: string): BlindReveal | null {
  if (!shiftId || quietly(() => getStringSync(REVEAL_PREFIX + shiftId), null) === null) return null;
  const reveal = read(REVEAL_PREFIX + shiftId) as Partial<BlindReveal> | null;
  const amount = (stored: unknown) =>
    typeof stored === 'number' && Number.isFinite(stored) ? stored : undefined;
  return {
    counted: amount(reveal?.counted) ?? null,
    count: isCount(reveal?.count) ? reveal.count : null,
    moved: amount(reveal?.moved),
  };
}

/** The first one stays: later counts knew the answer. */
export function saveBlindReveal(shiftId: string, counted: number, count: DrawerCount, moved?: number): void {
  if (!shiftId || loadBlindReveal(shiftId)) return;
  const reveal = JSON.stringify({ counted, count, moved });
  quietly(() => setStringSync(REVEAL_PREFIX + shiftId, reveal), undefined);
}

export const clearBlindReveal = (shiftId: string): void =>
  quietly(() => deleteSync(REVEAL_PREFIX + shiftId), undefined);

/** Why the cashier counted again, and who let them, in that order. */
export function recountApprovals(shiftId: string): string[] {
  const notes = shiftId ? read(RECOUNTS_PREFIX + shiftId) : null;
  return Array.isArray(notes) ? notes.filter((note) => typeof note === 'string') : [];
}

export function noteRecountApproval(shiftId: string, note: string): void {
  const notes = JSON.stringify([...recountApprovals(shiftId), note]);
  quietly(() => setStringSync(RECOUNTS_PREFIX + shiftId, notes), undefined);
}

/** Once the shift is closed. */
export function forgetCount(shiftId: string): void {
  for (const prefix of [COUNT_PREFIX, REVEAL_PREFIX, RECOUNTS_PREFIX]) {
    quietly(() => deleteSync(prefix + shiftId), undefined);
  }
}
