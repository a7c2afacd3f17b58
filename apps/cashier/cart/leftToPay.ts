import type { CartTotals } from '@meradin/domain/bill/cartTotals';
import type { Cart } from './cart';
import { stampRewardMinor } from './stampReward';
import { dueOf } from './useTotals';

/** What the button asks for; `paidNow` where some of it is ordered for another day. A full stamp card pays its part. */
export function leftToPay(cart: Cart, totals: CartTotals, paidNow: number | undefined): number {
  const open = paidNow ?? dueOf(cart, totals);
  return open - stampRewardMinor(cart, open, totals);
}
