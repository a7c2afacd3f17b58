import type { Db } from '../core/store/store.ts';
import { awaitsCount, shifts, tillMovements } from './shiftRows.ts';

/**
 * Another amount had been taken out of the drawer than was written down. What its count had found too much or too little
 * because of that is no difference any more.
 */
export function correctPayOut(db: Db, id: string, amount: number): void {
  const paid = db.get(tillMovements, id);
  const shift = db.get(shifts, paid.shift_id);
  const isCounted = shift.closed_at !== null && !awaitsCount(shift);
  db.update(tillMovements, id, {
    amount,
    ...(isCounted && { counted_as_minor: paid.counted_as_minor ?? paid.amount }),
  });
  if (awaitsCount(shift)) db.update(shifts, shift.id, { has_grown: true });
}
