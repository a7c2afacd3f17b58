import { isCorrectableMethod } from '@meradin/domain/shift/correctableMethods';
import type { CancelOutPair } from '@meradin/domain/shift/noncashReconciliation';
import type { RecentOrder } from '@meradin/wire/transactions/recentOrders';

export interface CancelOutHit {
  order: RecentOrder;
  payment: RecentOrder['payments'][number];
}

const settledAt = (order: RecentOrder) => Date.parse(order.closed_at ?? order.opened_at);

/** The payments that may stand under the wrong method of the two, the latest first. */
export function hintHits(
  orders: readonly RecentOrder[],
  { over, amount }: CancelOutPair,
  shiftOpenedAt: string,
): CancelOutHit[] {
  return orders
    .filter((order) => order.status === 'closed' && settledAt(order) >= Date.parse(shiftOpenedAt))
    .sort((a, b) => settledAt(b) - settledAt(a))
    .flatMap((order) =>
      order.payments
        // More was recorded there than came in.
        .filter((payment) => payment.method === over.method && payment.amount === amount)
        .filter((payment) => payment.refunded === 0 && isCorrectableMethod(payment.method))
        .map((payment) => ({ order, payment })),
    );
}
