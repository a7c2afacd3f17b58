import type { Db } from '../core/store/store.ts';
import { shiftSums } from '../shift/shiftFigures.ts';
import { shifts } from '../shift/shiftRows.ts';

/** The shift of a past day that took the money then. */
export function shiftAt(db: Db, time: string): string | null {
  const [shift] = db.select<{ id: string }>(
    'SELECT id FROM shifts WHERE opened_at <= :time AND closed_at >= :time LIMIT 1',
    { time },
  );
  return shift?.id ?? null;
}

/** Its report tells of it, too, and whoever counted the drawer found so much less or more. */
export function sumUp(db: Db, id: string): void {
  const shift = db.get(shifts, id);
  const { figures, expected_cash } = shiftSums(db, shift);
  const less = (shift.expected_cash ?? 0) - expected_cash;
  db.update(shifts, id, { figures, expected_cash, counted_cash: (shift.counted_cash ?? 0) - less });
}
