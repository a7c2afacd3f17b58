import type { MoneyMinor } from '../money/amounts.ts';

/**
 * The payments that a surplus consists of, each with its part of it: what came last of all that a bill was paid, as the
 * server lists it.
 */
export function lastPaid<Payment extends { amount: MoneyMinor; refunded: MoneyMinor }>(
  payments: readonly Payment[],
  surplus: MoneyMinor,
): Payment[] {
  let left = surplus;
  return payments.toReversed().flatMap((payment): Payment[] => {
    const amount = Math.min(left, payment.amount - payment.refunded);
    left -= Math.max(0, amount);
    return amount > 0 ? [{ ...payment, amount, refunded: 0 }] : [];
  });
}
