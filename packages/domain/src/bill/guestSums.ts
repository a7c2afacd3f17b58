import { addAmounts, type MoneyMinor } from '../money/amounts.ts';
import type { CartTotals } from './cartTotals.ts';

/**
 * The sums of a bill as guests read them. Where something was taken off or the prices hold taxes, they are at the prices
 * of the menu: who was promised 5.500 off must not find 5.000 on the paper, and the rows above add up to the subtotal.
 */
export interface GuestSums {
  /** Less what single lines have off, which stands with them. */
  subtotal: MoneyMinor;
  promotions: { promotionId: string; amount: MoneyMinor }[];
  /** Of the whole bill. */
  discount: MoneyMinor;
  /** Those that are `included` are in the other sums already. */
  taxes: { code: string; amount: MoneyMinor; included: boolean }[];
}

export const isAtMenuPrices = ({ discount, taxIncludedByCode }: CartTotals): boolean =>
  discount !== 0 || [...taxIncludedByCode.values()].some((amount) => amount !== 0);

export function guestSums(
  totals: CartTotals,
  applied: readonly { promotionId: string; amountGross: MoneyMinor }[] = [],
): GuestSums {
  if (!isAtMenuPrices(totals)) {
    const taxes = [...totals.taxByCode].map(([code, amount]) => ({ code, amount, included: false }));
    return { subtotal: totals.subtotal, promotions: [], discount: 0, taxes: taxes.filter(isSome) };
  }
  const subtotal = totals.menuSubtotal;
  const promotions = applied
    .map(({ promotionId, amountGross: amount }) => ({ promotionId, amount }))
    .filter(isSome);
  const charges = totals.taxAddedTotal + totals.serviceCharge + totals.tip + totals.extra;
  const taxes = [...totals.taxByCode.keys()].flatMap((code) => [
    { code, amount: totals.taxIncludedByCode.get(code) ?? 0, included: true },
    { code, amount: totals.taxAddedByCode.get(code) ?? 0, included: false },
  ]);
  return {
    subtotal,
    promotions,
    discount: Math.max(
      0,
      subtotal - addAmounts(promotions.map(({ amount }) => amount)) + charges - totals.total,
    ),
    taxes: taxes.filter(isSome),
  };
}

const isSome = ({ amount }: { amount: MoneyMinor }): boolean => amount !== 0;
