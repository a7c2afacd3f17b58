import { addAmounts, planRefundTenders, type RefundTenderPlan } from '@meradin/domain';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store.ts';
import { debts } from '../debts.ts';
import { openShiftAt } from '../shiftRows.ts';
import { giveBack, paymentsOf } from './money.ts';
import { type OrderRow, payments } from './rows.ts';

/** Gives money back the way it came: off the customer's debt first, then payment by payment. */
export function returnMoney(
  db: Db,
  order: OrderRow,
  amount: number,
  by: { at: string; userId: string },
): RefundTenderPlan {
  if (amount <= 0) return [];
  const shift = openShiftAt(db, order.outlet_id) ?? refuse(422, 'no_shift_open');
  const held = paymentsOf(db.list(payments, { order_id: order.id }));
  const owed = db.list(debts, { source_order_id: order.id });
  const plan = planRefundTenders({
    amount,
    bon: Math.min(amount, addAmounts(owed.map((debt) => debt.amount_minor - debt.paid_minor))),
    aggregator: 0,
    aggregatorPaymentId: '',
    saldo: 0,
    payments: held.map((payment) => ({ ...payment, processedAt: payment.processed_at, returned: false })),
    paidOutByMethod: {},
    originalPaymentId: held[0]?.id ?? '',
    debtSplit: owed.length > 0,
  });
  giveBack(db, plan, { ...by, order, shift });
  let off = addAmounts(plan.filter(({ kind }) => kind === 'bon').map((leg) => leg.amount));
  for (const debt of owed) {
    const part = Math.min(off, debt.amount_minor - debt.paid_minor);
    if (part > 0) db.update(debts, debt.id, { paid_minor: debt.paid_minor + part });
    off -= part;
  }
  return plan;
}
