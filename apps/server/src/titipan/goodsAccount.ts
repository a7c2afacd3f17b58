import { addAmounts } from '@meradin/domain/money/amounts';
import { type OrderRow, type PaymentRow, payments, type RefundRow, refunds } from '../bills/rows.ts';
import { groups } from '../core/groups.ts';
import type { Db } from '../core/store/store.ts';

/** How a customer and the shop stand after something has changed it. */
export interface AccountStep {
  at: string;
  /** Above zero the customer owes so much, below it the shop. */
  owes: number;
  /** What the customer owes more than before. */
  owed: number;
  /** What the shop keeps for them more, of what they have paid too much. */
  ahead: number;
  /** Goods came back, and not only money. */
  isReturn: boolean;
}

type Sold = Pick<OrderRow, 'grand_total' | 'change_kept_minor'> & {
  closed_at: string;
  voided_at?: string | null;
};

/**
 * All that has changed what is owed for goods since they were fetched. Boards, refunds, reports and the books ask this,
 * so that none of them can call something else owed.
 */
export function goodsAccount(
  { grand_total, change_kept_minor = 0, closed_at, voided_at }: Sold,
  money: readonly Pick<PaymentRow, 'processed_at' | 'amount' | 'rounding_kept'>[],
  back: readonly Pick<RefundRow, 'created_at' | 'amount'>[],
): AccountStep[] {
  const total = grand_total + change_kept_minor;
  const returned = back.map(({ created_at: at, amount }) => ({ at, amount: -amount, isReturn: true }));
  const changes = [
    { at: closed_at, amount: total, isReturn: false },
    ...money.map(({ processed_at, amount, rounding_kept = 0 }) => ({
      at: processed_at < closed_at ? closed_at : processed_at,
      amount: rounding_kept - amount,
      isReturn: false,
    })),
    ...returned,
    ...(voided_at
      ? [{ at: voided_at, amount: -total - addAmounts(returned.map(({ amount }) => amount)), isReturn: true }]
      : []),
  ].sort((a, b) => (a.at < b.at ? -1 : a.at > b.at ? 1 : 0));
  let owes = 0;
  return groups(changes, ({ at }) => at).map(([at, own]) => {
    const before = owes;
    owes += addAmounts(own.map(({ amount }) => amount));
    return {
      at,
      owes,
      owed: Math.max(0, owes) - Math.max(0, before),
      ahead: Math.max(0, -owes) - Math.max(0, -before),
      isReturn: own.some(({ isReturn }) => isReturn),
    };
  });
}

/** What was left unpaid, and apart from it what came for that after the days or the shift of the sale. */
export function unpaidIn(steps: readonly (Pick<AccountStep, 'owed' | 'isReturn'> & { isNew: boolean })[]) {
  const owedOf = (wanted: typeof steps) => addAmounts(wanted.map(({ owed }) => owed));
  const isPaid = ({ owed, isReturn, isNew }: (typeof steps)[number]) => owed < 0 && !isReturn && !isNew;
  return { unpaid: owedOf(steps.filter((step) => !isPaid(step))), paid: -owedOf(steps.filter(isPaid)) };
}

/** What the customer still has to pay for goods that have left. */
export const owedNow = (
  order: Omit<Sold, 'closed_at'> & Pick<OrderRow, 'closed_at'>,
  money: readonly PaymentRow[],
  back: readonly RefundRow[],
): number =>
  Math.max(0, goodsAccount({ ...order, closed_at: order.closed_at ?? '' }, money, back).at(-1)!.owes);

export const owedFor = (db: Db, order: OrderRow): number =>
  owedNow(order, db.list(payments, { order_id: order.id }), db.list(refunds, { order_id: order.id }));
