import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import { addAmounts } from '@meradin/domain/money/amounts';
import type { Cart } from '../cart/cart';
import { leftToPay } from '../cart/leftToPay';
import { totalsOfPart } from '../cart/useTotals';
import { partsInHand } from './moneyInHand';

/** What an order asks for beside what its guest has handed over already, which stays paid. */
export function leftAfterParts(cart: Cart, usual: CartTotals, paidNow?: number): number {
  const parts = partsInHand(cart);
  if (parts.length === 0) return leftToPay(cart, usual, paidNow);
  // An offer for another way to pay has ended with the first part.
  const totals = totalsOfPart({ ...cart, payBy: parts });
  return Math.max(0, leftToPay(cart, totals, paidNow) - addAmounts(parts.map(({ amount }) => amount)));
}
