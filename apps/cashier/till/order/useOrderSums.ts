import { useMemo } from 'react';
import { useCartToPay, useTotals } from '../../cart/useTotals';
import { afterParts } from '../../submit/leftAfterParts';
import { useMoneyInHand } from '../../submit/moneyInHand';

/** What the order comes to by the ways in which its guests pay, as far as they have handed something over. */
export function useOrderSums(): ReturnType<typeof afterParts<ReturnType<typeof useTotals>>> {
  const usual = useTotals();
  const order = useCartToPay();
  const inHand = useMoneyInHand();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the money in hand isn't a part of the order.
  return useMemo(() => afterParts(order, usual), [order, usual, inHand]);
}
