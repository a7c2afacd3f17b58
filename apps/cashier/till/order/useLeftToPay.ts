import { useCart } from '../../cart/cartStore';
import { leftToPay } from '../../cart/leftToPay';
import { totalsOfPart, useTotals } from '../../cart/useTotals';
import type { CartLine } from '../../order/cartLine';
import { amountOf } from '../../payment/tenders';
import { usePartsInHand } from '../../submit/moneyInHand';

/**
 * What the button asks for, with `more` lines than stand in the order; `paidNow` where some of it is ordered for another
 * day. What the guest has handed over stays paid.
 */
export function useLeftToPay(more: readonly CartLine[], paidNow: number | undefined): number {
  const usual = useTotals(more);
  const partsOf = usePartsInHand();
  return useCart((cart) => {
    const parts = partsOf(cart);
    if (parts.length === 0) return leftToPay(cart, usual, paidNow);
    // An offer for another way to pay has ended with the first part.
    const payBy = parts.map(({ method }) => method);
    const totals = totalsOfPart({ ...cart, order: [...cart.order, ...more], payBy });
    return Math.max(0, leftToPay(cart, totals, paidNow) - amountOf(parts));
  });
}
