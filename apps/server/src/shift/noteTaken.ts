import { auditEvents, recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import { leftInDrawer, shiftBefore } from './priorShift.ts';
import type { ShiftRow } from './shiftRows.ts';

/** Whoever opened it has said that the rest of the last shift's money is in the safe: the owner reads how much, and who. */
export function noteTaken({ db, user }: BusinessCall, shift: ShiftRow): void {
  const { rest, outlet_id, opened_at, opening_float, cashier_user_id } = shift;
  const last = rest === 'taken' ? shiftBefore(db, outlet_id, opened_at) : undefined;
  const amount = ((last && leftInDrawer(db, last)) ?? 0) - opening_float;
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

/** So much more had been there all the time: nobody has to answer for what was only mistyped. */
export function noteLessTaken(db: Db, { id, opened_at }: ShiftRow, more: number): void {
  const noted = db.first(auditEvents, { shift_id: id, event_type: 'drop', occurred_at: opened_at });
  if (!noted) return;
  const amount = Number(noted.details['amount']) - more;
  if (amount > 0) db.update(auditEvents, noted.id, { details: { amount } });
  else db.remove(auditEvents, noted.id);
}
