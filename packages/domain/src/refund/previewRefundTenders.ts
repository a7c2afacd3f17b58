import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import type { CashRounding, OutletRounding } from '../money/cashRounding.ts';
import { type RefundCash, roundRefundCash } from '../money/roundRefundCash.ts';
import { planRefundTenders, type RefundTenderPlan, refundCashHandOver } from './planRefundTenders.ts';

/** What the way back of the money depends on, as the server lists a bill. */
export interface PaidOrder {
  /** What the customer still owes of it. */
  open_debt_amount: MoneyMinor;
  /** Of goods that were fetched: what they have left without. */
  left_unpaid_minor?: MoneyMinor | undefined;
  /** What the rounding of earlier refunds in cash kept back. */
  refund_cash_rounding_minor?: MoneyMinor;
  payments: readonly {
    id: string;
    method: string;
    amount: MoneyMinor;
    refunded: MoneyMinor;
    /** What the payment gateway has given back, and no refund has booked. */
    returned_minor?: MoneyMinor;
    processed_at: string;
  }[];
}

/** How cash is rounded where the sale was made. */
export interface RefundCashRule {
  outletRounding: OutletRounding | null | undefined;
  cashRounding: CashRounding | null | undefined;
}

/** An outlet's own rounding goes before that of the business. */
export const refundCashRuleFor = (
  outlet: { rounding_strategy?: OutletRounding } | undefined,
  tenant:
    | { cash_rounding_step?: MoneyMinor; cash_rounding_direction?: CashRounding['direction'] }
    | undefined,
): RefundCashRule => ({
  outletRounding: outlet?.rounding_strategy,
  cashRounding: {
    step: tenant?.cash_rounding_step ?? 0,
    direction: tenant?.cash_rounding_direction ?? 'nearest',
  },
});

/**
 * How an amount goes back: off what is owed, onto the balance, then the way the bill was paid. Stamps come back with the
 * service that they have paid, so `isStamped` is false where that stays sold.
 */
export function previewRefundTenders(
  order: PaidOrder,
  whole: MoneyMinor,
  isStamped = true,
): RefundTenderPlan {
  // Nobody gets money back for what they have never paid.
  const unpaid = Math.min(Math.max(whole, 0), order.left_unpaid_minor ?? 0);
  const amount = whole - unpaid;
  const bon = Math.min(Math.max(amount, 0), Math.max(order.open_debt_amount, 0));
  const payments = [...order.payments].sort(
    (a, b) => Date.parse(a.processed_at) - Date.parse(b.processed_at) || (a.id < b.id ? -1 : 1),
  );
  const stamps = heldBy(order, STAMPS);
  const money = addAmounts(order.payments.map(leftOf)) - stamps;
  const plan = planRefundTenders({
    amount,
    bon,
    saldo: heldBy(order, 'stored_value'),
    // Nor is a service that was free ever paid out.
    stamp: isStamped ? stamps : Math.min(stamps, Math.max(0, amount - money)),
    payments: payments.map(({ processed_at, returned_minor = 0, ...payment }) => ({
      ...payment,
      processedAt: processed_at,
      returned: returned_minor,
    })),
    paidOutByMethod: {},
    originalPaymentId:
      (payments.findLast(({ returned_minor }) => !returned_minor) ?? payments.at(-1))?.id ?? '',
    debtSplit: true,
  });
  return unpaid > 0 ? [{ kind: 'bon', paymentId: '', method: 'tab', amount: unpaid }, ...plan] : plan;
}

/** What leaves the drawer for a plan. */
export const previewRefundCash = (
  order: PaidOrder,
  plan: RefundTenderPlan,
  rule: RefundCashRule,
): RefundCash =>
  roundRefundCash({
    cashLeg: refundCashHandOver(plan),
    cashPaidLeft: heldBy(order, 'cash'),
    priorRounding: order.refund_cash_rounding_minor ?? 0,
    ...rule,
  });

const STAMPS = 'stamp_card_reward';

const leftOf = ({ amount, refunded }: PaidOrder['payments'][number]): MoneyMinor =>
  Math.max(0, amount - refunded);

const heldBy = ({ payments }: PaidOrder, wanted: string): MoneyMinor =>
  addAmounts(payments.filter(({ method }) => method === wanted).map(leftOf));
