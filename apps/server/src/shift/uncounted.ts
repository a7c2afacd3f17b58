import type { Db } from '../core/store/store.ts';
import { type ShiftRow, shifts } from './shiftRows.ts';

/** There was cash, and nobody has counted it. */
export const isUncounted = ({ counted_cash, cash_count_skipped, expected_cash }: ShiftRow): boolean =>
  counted_cash === null || (cash_count_skipped && expected_cash !== 0);

/** What the next shift began with: the only hint at where uncounted cash went. */
export function reopenedWith(db: Db, { outlet_id, closed_at }: ShiftRow): number | null {
  const condition = 'outlet_id = :outlet_id AND opened_at >= :closed_at ORDER BY opened_at LIMIT 1';
  return db.where(shifts, condition, { outlet_id, closed_at })[0]?.opening_float ?? null;
}
