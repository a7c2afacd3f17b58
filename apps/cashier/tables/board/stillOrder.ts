import { useEffect, useState } from 'react';
import { countedStatus, isOccupiedStatus } from '../states/tableStatus';
import type { BoardOrder } from './boardPrefs';
import type { BoardTable } from './useTablesBoard';

const STILL_MS = 3000;

const boardStatusRank = ({ status, booking }: BoardTable): number => {
  if (status === 'rusak') return 3;
  if (isOccupiedStatus(countedStatus(status, booking?.seated ?? false))) return 0;
  return status === 'booking' ? 1 : status === 'kosong' ? 2 : 3;
};

/** Tables with guests first, or as they come; those that were held keep their places before any others. */
export function orderBoardRows(
  places: readonly BoardTable[],
  order: BoardOrder,
  held: readonly string[] | null,
): readonly BoardTable[] {
  if (order === 'plan') return places;
  if (!held) return [...places].sort((a, b) => boardStatusRank(a) - boardStatusRank(b));
  const at = new Map(held.map((id, place) => [id, place]));
  const placeOf = ({ table }: BoardTable) => at.get(table.id) ?? held.length;
  return [...places].sort((a, b) => placeOf(a) - placeOf(b));
}

/** Nothing moves away under a finger: from a touch on, the tables stay where they are for a moment. */
export function useStillOrder(places: readonly BoardTable[], order: BoardOrder) {
  const [held, hold] = useState<readonly string[] | null>(null);
  useEffect(() => {
    if (!held) return;
    const timer = setTimeout(() => hold(null), STILL_MS);
    return () => clearTimeout(timer);
  }, [held]);
  const ordered = orderBoardRows(places, order, held);
  return { ordered, onTouch: () => hold(ordered.map(({ table }) => table.id)) };
}
