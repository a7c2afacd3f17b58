import type { MoneyMinor } from '../money/amounts.ts';

interface Paid {
  amount: MoneyMinor;
  refunded: MoneyMinor;
}

/**
 * A bill as if nothing but a surplus had been paid for it: what came last, as the server lists it. Coins that were missing
 * when some of the goods came back have nothing to do with it.
 */
export const surplusOf = <Payment extends Paid, Order extends { payments: readonly Payment[] }>(
  order: Order & { payments: readonly Payment[] },
  surplus: MoneyMinor,
) => ({ ...order, payments: lastPaid(order.payments, surplus), refund_cash_rounding_minor: 0 });

function lastPaid<Payment extends Paid>(payments: readonly Payment[], surplus: MoneyMinor): Payment[] {
  let left = surplus;
  return payments.toReversed().flatMap((payment): Payment[] => {
    const amount = Math.min(left, payment.amount - payment.refunded);
    left -= Math.max(0, amount);
    return amount > 0 ? [{ ...payment, amount, refunded: 0 }] : [];
  });
}
