import { addAmounts } from '@meradin/domain/money/amounts';
import { handedBackAs, isMoney, planHandBack } from '@meradin/domain/refund/planHandBack';
import { refundCashRuleFor } from '@meradin/domain/refund/previewRefundTenders';
import type { CloseOrder } from '@meradin/wire/bills/orderPayments';
import { recordAudit } from '../core/audit.ts';
import type { BusinessCall } from '../core/call.ts';
import { tenants } from '../core/identity.ts';
import { refuse } from '../core/refusal.ts';
import { debts } from '../customers/debts.ts';
import { releaseVouchers } from '../customers/vouchers.ts';
import { outlets } from '../outlet/outlets.ts';
import { approvalOf } from '../session/approvals.ts';
import { paidOrder, returnBy } from '../transactions/returnMoney.ts';
import { giveBack, paymentsOf, type Taking } from './money.ts';
import { orders, payments } from './rows.ts';

/**
 * Returns what was paid ahead beyond the bill; answers the method by which most of it went. Only what came as money
 * leaves the drawer, and for that a manager has to agree.
 */
export function handBack(
  call: BusinessCall,
  { dp_change_method: way, hand_back_cash_minor: told }: CloseOrder,
  amount: number,
  taking: Taking,
): string | undefined {
  const { db, tenantId } = call;
  const { order, isPaid } = taking;
  const moneyOf = () => db.list(payments, { order_id: order.id });
  const ahead = paidOrder(moneyOf(), db.list(debts, { source_order_id: order.id }));
  const asItCame = way === 'original';
  const rule = refundCashRuleFor(db.get(outlets, order.outlet_id), db.get(tenants, tenantId));
  const due = planHandBack(ahead, amount, { ...rule, asItCame });
  // A till that names no sum gave all of it in cash; one that names no way didn't know of it.
  const given = told ?? (asItCame ? due.cash.handOver : way ? amount : 0);
  const differs = given - due.cash.handOver;
  // The guest was told another sum.
  if (differs !== 0 && !isPaid) refuse(422, 'payment_sum_mismatch');
  const back = differs === 0 ? due : handedBackAs(due, given);

  const money = back.plan.filter(isMoney);
  const approval = money.length > 0 ? approvalOf(call, { subject: order.id, capability: null }) : null;
  // Out of a queue, it has left the drawer already.
  if (money.length > 0 && !approval && !isPaid) refuse(403, 'manager_override_required');
  returnBy(db, back, taking);
  if (back.cash.rounding !== 0) db.update(orders, order.id, { change_kept_minor: back.cash.rounding });
  const byVoucher = paymentsOf(moneyOf()).filter(({ method }) => method === 'voucher');
  if (byVoucher.length > 0 && byVoucher.every((paid) => paid.refunded >= paid.amount))
    releaseVouchers(db, order);

  const about = tellOwner(taking, approval);
  const [first] = money;
  if (first) {
    const left = addAmounts(money.map((leg) => leg.amount)) - back.cash.rounding;
    const details = { amount: left, method: first.method };
    recordAudit(db, { ...about, event_type: 'overpayment_returned', details });
  }
  if (differs !== 0) {
    const details = { amount: differs, given, due: due.cash.handOver };
    recordAudit(db, { ...about, event_type: 'hand_back_differs', details });
  }
  return (first ?? back.plan[0])?.method;
}

/**
 * Guests have had change of what they paid ahead, and their bill turns out to need it: another till has added to it, or
 * given their deposit back as well. It has left the drawer, and they owe it.
 */
export function bookChangeGiven(call: BusinessCall, amount: number, taking: Taking): void {
  const approval = approvalOf(call, { subject: taking.order.id, capability: null });
  giveBack(call.db, [{ method: 'cash', amount }], taking);
  const details = { amount, given: amount, due: 0 };
  recordAudit(call.db, { ...tellOwner(taking, approval), event_type: 'hand_back_differs', details });
}

const tellOwner = ({ order, shift, userId }: Taking, approval: ReturnType<typeof approvalOf>) => ({
  order_id: order.id,
  shift_id: shift.id,
  actor_user_id: userId,
  approver_user_id: approval?.approver.id ?? null,
  is_unproven: approval === null,
});
