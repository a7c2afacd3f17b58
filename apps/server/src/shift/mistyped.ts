import { isCorrectable } from '@meradin/domain/shift/cashOut';
import { CorrectMovement, TillMovement } from '@meradin/wire/shift/tillMovements';
import { recordAudit } from '../core/audit.ts';
import { refuse } from '../core/refusal.ts';
import { resource } from '../core/resource.ts';
import { permit } from '../session/approvals.ts';
import { payInvoice, takeBackPayment } from '../stock/supplierInvoices.ts';
import { correctCash } from './correctCash.ts';
import { shifts, tillMovements } from './shiftRows.ts';
import { undoPayOut } from './spending.ts';

/** Cash that was written down with a wrong amount, or that nobody has moved, also after its drawer was counted. */
export const mistypedCashRoutes = resource('mistyped_cash', (route) => {
  route.post(
    '/v1/till-movements/:till_movement_id/amount',
    { who: { asks: 'cash.pay_out' }, body: CorrectMovement, answer: TillMovement },
    (call) => {
      const { db, params, body, user, now } = call;
      const movement = db.get(tillMovements, params.till_movement_id);
      const { id, type, amount: before } = movement;
      const approval = permit(call, { capability: 'cash.pay_out', subject: id });
      if (movement.voided_at) refuse(409, 'movement_not_happened');
      if (!isCorrectable(movement)) refuse(400, 'invalid_request', { fields: ['till_movement_id'] });
      const { amount_minor: amount } = body;
      if (amount === before) return movement;
      const { outlet_id, closed_at, id: shiftId } = db.get(shifts, movement.shift_id);
      const approver_user_id = approval?.approver.id ?? null;
      if (type === 'pay_out' && amount === 0) return undoPayOut(call, movement, { approver_user_id });
      const supplier_invoice_id = movement.purpose?.supplier_invoice_id;
      takeBackPayment(db, { amount: before, supplier_invoice_id });
      payInvoice(call, { amount, supplier_invoice_id, shift_id: shiftId });
      recordAudit(db, {
        event_type: 'cash_corrected',
        outlet_id,
        // A report that is printed says nothing of it.
        shift_id: closed_at ? null : shiftId,
        actor_user_id: user.id,
        approver_user_id,
        payload_summary: movement.reason,
        details: { amount, before, till_movement_id: id },
      });
      const undone = { voided_at: now, voided_by_user_id: user.id, void_reason: '' };
      return correctCash(db, id, amount, amount === 0 ? undone : undefined);
    },
  );
});
