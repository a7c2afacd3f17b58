import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { followFloat } from './cashDrawers.ts';
import { agreeToLess } from './correctFloat.ts';
import { type ShiftRow, shifts, tillMovements } from './shiftRows.ts';

/**
 * Two tills that didn't know of each other have counted one and the same drawer. What the first of them found there
 * holds; the other one's count has seen all that came in since. With `isOwn`, that was said by mistake.
 */
export function countOnce(
  call: BusinessCall,
  shift: ShiftRow,
  device_id: string,
  isOwn: boolean = false,
): ShiftRow {
  const { db, user, now } = call;
  const brought = db
    .list(tillMovements, { shift_id: shift.id, device_id })
    .find(({ purpose, voided_at }) => purpose?.kind === 'opening_float' && Boolean(voided_at) === isOwn);
  if (!brought) return shift;
  // The shift begins with the till that opened the drawer first; the row keeps the float that doesn't count.
  const wasFirst = brought.created_at === shift.opened_at;
  const [opening_float, amount] = wasFirst
    ? [brought.amount, shift.opening_float]
    : [shift.opening_float, brought.amount];
  const [once, twice] = [opening_float, shift.opening_float + brought.amount];
  const approval = isOwn ? null : agreeToLess(call, shift, twice - once);
  db.update(tillMovements, brought.id, {
    amount,
    ...(isOwn
      ? { voided_at: null, voided_by_user_id: null, void_reason: null }
      : { voided_at: now, voided_by_user_id: user.id, void_reason: 'same drawer' }),
  });
  if (wasFirst) followFloat(db, shift.outlet_id, opening_float);
  recordAudit(db, {
    event_type: 'float_corrected',
    shift_id: shift.id,
    actor_user_id: user.id,
    approver_user_id: approval?.approver.id,
    details: isOwn ? { amount: twice, before: shift.opening_float } : { amount: once, before: twice },
  });
  return db.update(shifts, shift.id, { opening_float });
}
