import { useEffect, useState } from 'react';
import { isOccupiedStatus } from '../states/tableStatus';
import type { BoardTable } from './useTablesBoard';

const STILL_MS = 3000;

const rankOf = ({ status }: BoardTable): number => {
  if (status === 'rusak') return 3;
  if (isOccupiedStatus(status)) return 0;
  return status === 'booking' ? 1 : status === 'kosong' ? 2 : 3;
};

/** Tables with guests first; those that were held keep their places before any others. */
export function busyFirst(places: readonly BoardTable[], held: readonly string[] | null): BoardTable[] {
  if (!held) return [...places].sort((a, b) => rankOf(a) - rankOf(b));
  const at = new Map(held.map((id, place) => [id, place]));
  const placeOf = ({ table }: BoardTable) => at.get(table.id) ?? held.length;
  return [...places].sort((a, b) => placeOf(a) - placeOf(b));
}

/** Nothing moves away under a finger: from a touch on, the tables stay where they are for a moment. */
export function useStillOrder(places: readonly BoardTable[]) {
  const [held, hold] = useState<readonly string[] | null>(null);
  useEffect(() => {
    if (!held) return;
    const timer = setTimeout(() => hold(null), STILL_MS);
    return () => clearTimeout(timer);
  }, [held]);
  const ordered = busyFirst(places, held);
  return { ordered, onTouch: () => hold(ordered.map(({ table }) => table.id)) };
}
