import type { RecentOrder } from '../../api/transactions/recentOrders';

/** Deposits that went back to the guest, the largest first. */
export const handedBack = ({ dp_paid_out = {} }: RecentOrder): { method: string; amount: number }[] =>
  Object.entries(dp_paid_out)
    .filter(([, amount]) => amount > 0)
    .map(([method, amount]) => ({ method, amount }))
    .sort((a, b) => b.amount - a.amount);

/** What guests got back by refunds, as far as there are coins for it. The change of a deposit is none. */
export const givenBackFrom = (order: RecentOrder): number =>
  order.payments.reduce((sum, { refunded }) => sum + refunded, 0) -
  handedBack(order).reduce((sum, { amount }) => sum + amount, 0) -
  (order.refund_cash_rounding_minor ?? 0);

/** Whether one line can't say how the order was paid. */
export function listEveryTender(order: RecentOrder): boolean {
  const [first, second] = order.payments;
  return Boolean(
    second || handedBack(order).length || first?.deposit || (first && first.amount !== order.grand_total),
  );
}
