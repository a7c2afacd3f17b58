import type { Db } from '../core/store/store.ts';
import { followFloat } from './cashDrawers.ts';
import { shiftSums } from './shiftFigures.ts';
import { type ShiftRow, shifts } from './shiftRows.ts';

/** What should be in a drawer that nobody has counted. A till without a connection may still bring more of that shift. */
export const leftUncounted = (db: Db, shift: ShiftRow): number =>
  Math.max(shiftSums(db, shift).expected_cash, 0);

/**
 * Money has come for shifts that the server had ended. Whoever went on with such a drawer, without a count either, has
 * that money in theirs.
 */
export function addUpGrown(db: Db): void {
  const grown = db.list(shifts, { has_grown: true }, { order: 'opened_at' });
  // The one before may just have changed its float.
  for (const { id } of grown) addUp(db, db.get(shifts, id));
}

function addUp(db: Db, shift: ShiftRow): void {
  db.update(shifts, shift.id, { ...shiftSums(db, shift), has_grown: false });
  const opening_float = leftUncounted(db, shift);
  for (const next of db.list(shifts, { float_from: shift.id })) {
    if (next.opening_float === opening_float || next.counted_cash !== null) continue;
    const moved = db.update(shifts, next.id, { opening_float });
    if (next.closed_at) addUp(db, moved);
    else followFloat(db, next.outlet_id, opening_float);
  }
}
