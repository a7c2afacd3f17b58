import { auditEvents, recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import { leftInDrawer, shiftBefore } from './priorShift.ts';
import type { ShiftRow } from './shiftRows.ts';

/** How much less there is than the last shift had left. */
function goneSince(db: Db, { outlet_id, opened_at, opening_float }: ShiftRow): number {
  const last = shiftBefore(db, outlet_id, opened_at);
  return ((last && leftInDrawer(db, last)) ?? 0) - opening_float;
}

/** Whoever opened it has said that the rest of the last shift's money is in the safe: the owner reads how much, and who. */
export function noteTaken({ db, user }: BusinessCall, shift: ShiftRow): void {
  const { rest, opened_at, cashier_user_id } = shift;
  const amount = rest === 'taken' ? goneSince(db, shift) : 0;
  if (amount <= 0) return;
  recordAudit(db, {
    event_type: 'drop',
    occurred_at: opened_at,
    shift_id: shift.id,
    actor_user_id: cashier_user_id,
    is_unproven: cashier_user_id !== user.id,
    details: { amount },
  });
}

/** More had been there all the time: nobody has to answer for what was only mistyped. */
export function noteLessTaken(db: Db, shift: ShiftRow): void {
  const { id: shift_id, opened_at: occurred_at } = shift;
  const noted = db.first(auditEvents, { shift_id, event_type: 'drop', occurred_at });
  if (!noted) return;
  const amount = Math.min(Number(noted.details['amount']), goneSince(db, shift));
  if (amount > 0) db.update(auditEvents, noted.id, { details: { amount } });
  else db.remove(auditEvents, noted.id);
}
