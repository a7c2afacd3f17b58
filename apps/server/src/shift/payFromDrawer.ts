import type { MovementPurpose } from '@meradin/wire/shift/tillMovements';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { permit } from '../session/approvals.ts';
import { openShiftAt, tillMovements } from './shiftRows.ts';

/** Cash that leaves the drawer of the running shift in one go with what it pays for. */
export function payFromDrawer(
  call: BusinessCall,
  outletId: string,
  paid: { amount: number; reason: string; purpose: MovementPurpose },
): void {
  const { db, user, now } = call;
  const shift = openShiftAt(db, outletId) ?? refuse(422, 'shift_not_open');
  // The same word of a manager does for the goods.
  const approval = permit(call, { subject: outletId, capability: 'cash.pay_out' });
  const approver = approval?.approver.id;
  if (approver) {
    recordAudit(db, {
      event_type: 'pay_out',
      shift_id: shift.id,
      details: { amount: paid.amount },
      actor_user_id: user.id,
      approver_user_id: approver,
      is_unproven: false,
    });
  }
  db.insert(tillMovements, {
    ...paid,
    type: 'pay_out',
    shift_id: shift.id,
    created_at: now,
    actor_user_id: user.id,
    manager_override_user_id: approver,
  });
}

/** Cash that comes back for what had been paid. */
export function takeBackIntoDrawer(
  { db, user, now }: BusinessCall,
  outletId: string,
  paid: { amount: number; reason: string; purpose: MovementPurpose },
): void {
  const shift = openShiftAt(db, outletId) ?? refuse(422, 'shift_not_open');
  db.insert(tillMovements, {
    ...paid,
    type: 'pay_in',
    shift_id: shift.id,
    created_at: now,
    actor_user_id: user.id,
  });
}
