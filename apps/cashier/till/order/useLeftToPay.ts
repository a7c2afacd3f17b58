import { useCart } from '../../cart/cartStore';
import { useTotals, withLines } from '../../cart/useTotals';
import type { CartLine } from '../../order/cartLine';
import { leftAfterParts } from '../../submit/leftAfterParts';
import { useMoneyInHand } from '../../submit/moneyInHand';
import { useAhead } from '../place/useAhead';

/** What the button asks for, with `more` lines than the order has; `paidNow` where some of it is for another day. */
export function useLeftToPay(more: readonly CartLine[], paidNow: number | undefined): number {
  const totals = useTotals(more);
  useMoneyInHand();
  const ahead = useAhead();
  return useCart((cart) => leftAfterParts({ ...withLines(cart, more), ...ahead }, totals, paidNow));
}
