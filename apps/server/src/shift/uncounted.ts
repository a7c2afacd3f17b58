import type { Db } from '../core/store/store.ts';
import { hadMoreDrawers } from './priorShift.ts';
import { type ShiftRow, shifts } from './shiftRows.ts';
import { otherFloats } from './tillsOf.ts';

/** There was cash, and nobody has counted it. */
export const isUncounted = ({ counted_cash, cash_count_skipped, expected_cash }: ShiftRow): boolean =>
  counted_cash === null || (cash_count_skipped && expected_cash !== 0);

/** What the next shift began with: the only hint at where uncounted cash went. */
export function reopenedWith(db: Db, last: ShiftRow): number | null {
  const { outlet_id, closed_at } = last;
  const condition = 'outlet_id = :outlet_id AND opened_at >= :closed_at ORDER BY opened_at LIMIT 1';
  const [next] = db.where(shifts, condition, { outlet_id, closed_at });
  return next ? openedWith(db, next, last) : null;
}

/** With the other drawers only where there had been several: a new one from the safe would hide what is missing. */
export const openedWith = (db: Db, next: ShiftRow, last: ShiftRow): number =>
  next.opening_float + (hadMoreDrawers(db, last) ? (otherFloats(db, next).other_floats_minor ?? 0) : 0);
