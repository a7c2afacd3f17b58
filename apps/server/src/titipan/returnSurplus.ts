import type { HandBack } from '@meradin/wire/titipan/titipan';
import { type OrderRow, payments } from '../bills/rows.ts';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import { approvalOf, authorOf, type GivenApproval } from '../session/approvals.ts';
import { openShiftAt } from '../shift/shiftRows.ts';

interface Surplus {
  /** What was paid beyond the bill. */
  over: number;
  /** What the till says has gone back, where it says so. */
  told: number | undefined;
  at: string;
}

type Call = BusinessCall & {
  body: { hand_back?: HandBack; cashier_user_id?: string | null; client_event_id: string };
};

/** Gives back at the counter what was paid beyond a bill, and answers how much. Without a wish the shop keeps it. */
export function returnSurplus(call: Call, order: OrderRow, { over, told, at }: Surplus): number {
  const { hand_back: way } = call.body;
  if (!way || way.method === 'kept') return 0;
  const amount = call.isFromQueue ? (told ?? over) : over;
  payOut(call, order, { ...way, method: way.method, amount, at });
  return amount;
}

interface PayOut {
  method: string;
  reference?: string | undefined;
  amount: number;
  at: string;
  /** Somebody has agreed already, or needs nobody's word. */
  permitted?: { approval: GivenApproval | null };
}

/** Money leaves the drawer or the bank account only with somebody's word; out of a queue it has left already. */
export function payOut(
  call: BusinessCall & { body: { cashier_user_id?: string | null; client_event_id: string } },
  order: OrderRow,
  { method, reference, amount, at, permitted }: PayOut,
): void {
  const { db, isFromQueue, body } = call;
  if (amount <= 0) return;
  const { approval } = permitted ?? { approval: approvalOf(call, { subject: order.id, capability: null }) };
  if (!permitted && !approval && !isFromQueue) refuse(403, 'manager_override_required');
  const shift = openShiftAt(db, order.outlet_id);
  if (method === 'cash' && !shift) {
    if (isFromQueue) refuse(409, 'no_open_shift_to_settle');
    refuse(422, 'shift_not_open');
  }
  const author = authorOf(call, body.cashier_user_id);
  db.insert(payments, {
    order_id: order.id,
    shift_id: shift?.id,
    method,
    amount: -amount,
    user_id: author.id,
    deposit: false,
    processed_at: at,
    client_event_id: body.client_event_id,
    ...(reference?.trim() && { notes: reference.trim() }),
  });
  recordAudit(db, {
    event_type: 'overpayment_returned',
    order_id: order.id,
    shift_id: shift?.id,
    actor_user_id: author.id,
    approver_user_id: approval?.approver.id,
    is_unproven: !permitted && approval?.isProven !== true,
    details: { amount, method },
  });
}
