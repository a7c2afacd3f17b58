import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { followFloat } from './cashDrawers.ts';
import { type ShiftRow, shifts, tillMovements } from './shiftRows.ts';

/**
 * Two tills that didn't know of each other have counted one and the same drawer. What the first of them found there
 * holds; the other one's count has seen all that came in since.
 */
export function countOnce(call: BusinessCall, shift: ShiftRow, device_id: string): ShiftRow {
  const { db, user, now, publish } = call;
  const brought = db
    .list(tillMovements, { shift_id: shift.id, device_id })
    .find(({ purpose, voided_at }) => purpose?.kind === 'opening_float' && !voided_at);
  if (!brought) return shift;
  const void_reason = 'same drawer';
  db.update(tillMovements, brought.id, { voided_at: now, voided_by_user_id: user.id, void_reason });
  // The shift begins with the till that opened the drawer first.
  const wasFirst = brought.created_at === shift.opened_at;
  const opening_float = wasFirst ? brought.amount : shift.opening_float;
  if (wasFirst) followFloat(db, shift.outlet_id, opening_float);
  recordAudit(db, {
    event_type: 'float_corrected',
    shift_id: shift.id,
    actor_user_id: user.id,
    details: { amount: opening_float, before: shift.opening_float + brought.amount },
  });
  publish(shift.outlet_id, { kind: 'drawer_changed' });
  return db.update(shifts, shift.id, { opening_float });
}
