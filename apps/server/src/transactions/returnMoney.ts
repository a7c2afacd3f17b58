import { addAmounts } from '@meradin/domain/money/amounts';
import type { RefundCash } from '@meradin/domain/money/roundRefundCash';
import type { HandBack } from '@meradin/domain/refund/planHandBack';
import type { RefundTenderPlan } from '@meradin/domain/refund/planRefundTenders';
import {
  previewRefundCash,
  previewRefundTenders,
  type RefundCashRule,
} from '@meradin/domain/refund/previewRefundTenders';
import { surplusOf } from '@meradin/domain/refund/surplusOf';
import type { Debt } from '@meradin/wire/customers/debts';
import { giveBack, keptByRounding, paymentsOf, type Return } from '../bills/money.ts';
import { type OrderRow, type PaymentRow, payments } from '../bills/rows.ts';
import { devices } from '../core/identity.ts';
import type { Db } from '../core/store/store.ts';
import { debts } from '../customers/debts.ts';
import { type ShiftRow, shiftToPayFrom } from '../shift/shiftRows.ts';

interface Returning {
  at: string;
  userId: string;
  /** How much of an amount can be paid in coins. Without it all of it goes back as it came. */
  cashRule?: RefundCashRule;
  /** Who hands over the money here takes it out of this outlet's drawer, whoever sold it. */
  drawerOf?: string | undefined;
  /** What the goods have left without: it goes off that first, and no money moves for it. */
  unpaid?: number;
  /** It was paid beyond the bill: it goes back as that came, and not as the bill was paid. */
  isSurplus?: boolean;
  /** False where the service that a stamp card has paid stays sold. */
  isStamped?: boolean;
}

export interface ReturnedMoney {
  plan: RefundTenderPlan;
  cash: RefundCash;
  shiftId: string | null;
}

export const tendersBack = (plan: RefundTenderPlan) =>
  plan.map(({ kind, method, paymentId: payment_id, amount: amount_minor }) => ({
    kind,
    method,
    payment_id,
    amount_minor,
  }));

/** Whose drawer the cash leaves: that of the till at which it is handed over, whoever sold. */
export const drawerOf = (db: Db, { device_id }: { device_id?: string | undefined }): string | undefined =>
  db.find(devices, device_id)?.outlet_id;

/** Gives money back the way it came: off the customer's debt first, then payment by payment. */
export function returnMoney(db: Db, order: OrderRow, amount: number, by: Returning): ReturnedMoney {
  if (amount <= 0) return { plan: [], cash: { handOver: 0, rounding: 0 }, shiftId: null };
  const shift = shiftToPayFrom(db, by.drawerOf ?? order.outlet_id);
  const rows = db.list(payments, { order_id: order.id });
  const whole = {
    ...paidOrder(rows, db.list(debts, { source_order_id: order.id })),
    refund_cash_rounding_minor: keptByRounding(rows),
    left_unpaid_minor: by.unpaid,
  };
  const paid = by.isSurplus ? surplusOf(whole, amount) : whole;
  const plan = previewRefundTenders(paid, amount, by.isStamped);
  const exact = { outletRounding: null, cashRounding: null };
  const cash = previewRefundCash(paid, plan, by.cashRule ?? exact);
  returnBy(db, { plan: by.unpaid ? plan.slice(1) : plan, cash }, { ...by, order, shift });
  return { plan, cash, shiftId: shift.id };
}

/** What the way back of a bill's money depends on. */
export const paidOrder = (rows: readonly PaymentRow[], owed: readonly Debt[]) => ({
  payments: paymentsOf(rows),
  open_debt_amount: addAmounts(owed.map((debt) => debt.amount_minor - debt.paid_minor)),
});

/** Gives money back as it was planned. */
export function returnBy(
  db: Db,
  { plan, cash }: HandBack,
  by: { order: OrderRow; shift: ShiftRow; at: string; userId: string },
): void {
  giveBack(db, rounded(plan, cash.rounding), by);
  let off = addAmounts(plan.filter(({ kind }) => kind === 'bon').map((leg) => leg.amount));
  for (const debt of db.list(debts, { source_order_id: by.order.id })) {
    const part = Math.min(off, debt.amount_minor - debt.paid_minor);
    if (part > 0) db.update(debts, debt.id, { paid_minor: debt.paid_minor + part });
    off -= part;
  }
}

/** No single amount of cash can keep more than it is. */
function rounded(plan: RefundTenderPlan, rounding: number): Return[] {
  let left = rounding;
  return plan.map(({ kind, method, amount, paymentId }) => {
    const kept = kind === 'rail' && method === 'cash' ? Math.min(left, amount) : 0;
    left -= kept;
    return { method, amount, paymentId, kept };
  });
}
