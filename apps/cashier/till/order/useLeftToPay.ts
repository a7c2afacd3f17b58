import { type Counted, useCartToPay, useTotals } from '../../cart/useTotals';
import { leftAfterParts } from '../../submit/leftAfterParts';
import { useMoneyInHand } from '../../submit/moneyInHand';
import { useAhead } from '../place/useAhead';

/** What the button asks for; `paidNow` where some of it is for another day. */
export function useLeftToPay(paidNow: number | undefined, counted?: Counted): number {
  const totals = useTotals(counted);
  const cart = useCartToPay(counted);
  useMoneyInHand();
  const ahead = useAhead();
  return leftAfterParts({ ...cart, ...ahead }, totals, paidNow);
}
