import type { KitchenTicketRow } from '@meradin/wire/kitchen/kitchenTickets';
import { deleteSync, getStringSync, setStringSync } from '../api/storage/fastStorage';
import { KITCHEN_BOARD_CACHE_KEY } from '../api/storage/keys';

export interface SavedBoard {
  outletId: string;
  savedAt: number;
  rows: KitchenTicketRow[];
}

/** An unchanged board is written anew only so often. */
const REFRESH_MS = 60_000;
/** An older board says nothing about what is news. */
const STALE_MS = 300_000;

let last: { outletId: string; rows: readonly KitchenTicketRow[]; savedAt: number } | null = null;
/** Grows when the device leaves the kitchen: an answer that was asked for before must not bring the board back. */
let generation = 0;
export const boardCacheGen = () => generation;

export const isStale = ({ savedAt }: SavedBoard, now: number): boolean => now - savedAt > STALE_MS;

export function loadBoardCache(outletId: string): SavedBoard | null {
  try {
    const stored = JSON.parse(getStringSync(KITCHEN_BOARD_CACHE_KEY) ?? 'null');
    const isWhole = typeof stored?.savedAt === 'number' && Array.isArray(stored.rows);
    return isWhole && stored.outletId === outletId ? stored : null;
  } catch {
    return null;
  }
}

/** Keeps what a restarted display shows until the server answers. */
export function saveBoardCache(
  outletId: string,
  rows: readonly KitchenTicketRow[],
  savedAt: number,
  gen: number,
): void {
  if (gen !== generation) return;
  if (last?.outletId === outletId && last.rows === rows && savedAt - last.savedAt < REFRESH_MS) return;
  try {
    setStringSync(KITCHEN_BOARD_CACHE_KEY, JSON.stringify({ outletId, savedAt, rows }));
    last = { outletId, rows, savedAt };
  } catch (error) {
    console.warn('kitchen board: not saved', error);
  }
}

export function clearBoardCache(): void {
  generation += 1;
  last = null;
  deleteSync(KITCHEN_BOARD_CACHE_KEY);
}
