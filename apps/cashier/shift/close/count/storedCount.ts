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
}

export function loadBlindReveal(shiftId: string): BlindReveal | null {
  if (!shiftId || quietly(() => getStringSync(REVEAL_PREFIX + shiftId), null) === null) return null;
  const reveal = read(REVEAL_PREFIX + shiftId) as Partial<BlindReveal> | null;
  const counted = reveal?.counted;
  return {
    counted: typeof counted === 'number' && Number.isFinite(counted) ? counted : null,
    count: isCount(reveal?.count) ? reveal.count : null,
  };
}

/** The first one stays: later counts knew the answer. */
export function saveBlindReveal(shiftId: string, counted: number, count: DrawerCount): void {
  if (!shiftId || loadBlindReveal(shiftId)) return;
  quietly(() => setStringSync(REVEAL_PREFIX + shiftId, JSON.stringify({ counted, count })), undefined);
}

/** Who let the cashier count again, in the order in which they did. */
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
