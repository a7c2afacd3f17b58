import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { Cart } from '../cart/cart';
import { leftToPay } from '../cart/leftToPay';
import { type BillTotals, totalsOfPart } from '../cart/useTotals';
import { partsInHand } from './moneyInHand';

/** An offer for another way to pay has ended with the first part that a guest has handed over. */
export function afterParts<Totals extends CartTotals>(
  cart: Cart,
  usual: Totals,
): { cart: Cart; totals: Totals | BillTotals } {
  const payBy = partsInHand(cart);
  if (payBy.length === 0 || cart.promotions.length === 0) return { cart, totals: usual };
  const paid = { ...cart, payBy };
  const totals = totalsOfPart(paid);
  return totals.totalRounded === usual.totalRounded ? { cart, totals: usual } : { cart: paid, totals };
}

/** What an order asks for beside what its guest has handed over already, which stays paid. */
export function leftAfterParts(cart: Cart, usual: CartTotals, paidNow?: number): number {
  const { totals } = afterParts(cart, usual);
  const parts = partsInHand(cart).map(({ amount }) => amount);
  const left = leftToPay(cart, totals, paidNow);
  return parts.length > 0 ? Math.max(0, left - addAmounts(parts)) : left;
}
