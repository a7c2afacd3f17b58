import { type PaymentRow, payments } from '../bills/rows.ts';
import { groups } from '../core/groups.ts';
import type { Db } from '../core/store/store.ts';
import type { SurplusPart } from './keptSurplus.ts';

/**
 * Deposits that were more than their bill: what went back was no way to pay for the sale, however it went. `change` is
 * that money, and each part of it that went another way than it had come is named twice: with the payment that brought
 * it, and below zero with the one that returned it.
 */
export function returnedOtherwise(db: Db, change: readonly string[]): SurplusPart[] {
  const isChange = new Set(change);
  const orders = new Set(db.list(payments, { id: change }).map(({ order_id }) => order_id));
  const all = db.list(payments, { order_id: [...orders] }, { order: 'processed_at' });
  return groups(all, ({ order_id }) => order_id).flatMap(([, rows]) => {
    const left = new Map(rows.filter(({ amount }) => amount > 0).map((payment) => [payment, payment.amount]));
    return rows
      .filter(({ id }) => isChange.has(id))
      .flatMap((back) => {
        let rest = -back.amount;
        return inOrder(left, back).flatMap((payment): SurplusPart[] => {
          const amount = Math.min(rest, left.get(payment)!);
          rest -= amount;
          left.set(payment, left.get(payment)! - amount);
          return amount > 0 && !isSameWay(payment, back)
            ? [
                { payment, amount },
                { payment: back, amount: -amount },
              ]
            : [];
        });
      });
  });
}

const isSameWay = (one: PaymentRow, other: PaymentRow) =>
  one.method === other.method && (one.custom_method_name || null) === (other.custom_method_name || null);

/** First what it is said to return, then what came the same way. */
const inOrder = (paid: ReadonlyMap<PaymentRow, number>, back: PaymentRow): PaymentRow[] => {
  const rank = (payment: PaymentRow) =>
    payment.id === back.returns_payment_id ? 0 : isSameWay(payment, back) ? 1 : 2;
  return [...paid.keys()].sort((a, b) => rank(a) - rank(b));
};
