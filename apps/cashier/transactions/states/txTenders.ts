import type { RecentOrder } from '../../api/transactions/recentOrders';

/** Deposits that went back to the guest, the largest first. */
export const handedBack = ({ dp_paid_out = {} }: RecentOrder): { method: string; amount: number }[] =>
  Object.entries(dp_paid_out)
    .filter(([, amount]) => amount > 0)
    .map(([method, amount]) => ({ method, amount }))
    .sort((a, b) => b.amount - a.amount);

/** What was refunded: the change of a deposit is none. */
export const refundedFrom = (order: RecentOrder): number =>
  order.payments.reduce((sum, { refunded }) => sum + refunded, 0) -
  handedBack(order).reduce((sum, { amount }) => sum + amount, 0);

/** What the guest got of it: cash is rounded. */
export const givenBackFrom = (order: RecentOrder): number =>
  refundedFrom(order) - (order.refund_cash_rounding_minor ?? 0);

/** Whether one line can't say how the order was paid. */
export function listEveryTender(order: RecentOrder): boolean {
  const [first, second] = order.payments;
  return Boolean(
    second || handedBack(order).length || first?.deposit || (first && first.amount !== order.grand_total),
  );
}
