import type { TillMovement } from '@meradin/wire/shift/tillMovements';
import type { Db } from '../core/store/store.ts';
import { addUpAnew, awaitsCount, shifts, tillMovements } from './shiftRows.ts';

type Undone = Required<Pick<TillMovement, 'voided_at' | 'voided_by_user_id' | 'void_reason'>>;

/**
 * Another amount had moved than was written down, or nothing at all. What the count of that drawer had found too much or
 * too little because of that is no difference any more.
 */
export function correctCash(db: Db, id: string, amount: number, undone?: Undone) {
  const moved = db.get(tillMovements, id);
  const shift = db.get(shifts, moved.shift_id);
  // What was told late had moved before this drawer was counted for the opening.
  const isOfThisDrawer = moved.created_at >= shift.opened_at;
  const isCounted = isOfThisDrawer && shift.closed_at !== null && !awaitsCount(shift);
  const isRunning = isOfThisDrawer && shift.closed_at === null;
  const corrected = db.update(tillMovements, id, {
    // Whoever looks at a running shift reads what was undone.
    amount: undone && isRunning ? moved.amount : amount,
    ...undone,
    ...(isCounted && { counted_as_minor: moved.counted_as_minor ?? moved.amount }),
  });
  addUpAnew(db, shift);
  return corrected;
}
