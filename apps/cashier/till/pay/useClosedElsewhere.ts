import { useEffect } from 'react';
import { useActiveTabs } from '../../api/bills/tabs';
import { fetchBillOfGuests } from '../../api/bills/tabsCache';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { isPaymentInProgress } from '../../api/write/paymentInProgress';
import type { Cart } from '../../cart/cart';
import { getCart } from '../../cart/cartStore';
import { uncertainSale } from '../../submit/submitSale';
import { closeSheet } from '../sheets';
import { paidCart } from './paidCart';

/**
 * Guests have paid at another till while this one still waits for their money. The sheet goes, and whatever follows
 * the bill tells why.
 */
export function useClosedElsewhere({ orderId, epoch }: Pick<Cart, 'orderId' | 'epoch'>): void {
  const bills = useActiveTabs(useTillPairing()?.outletId);
  const isGone = orderId !== null && bills != null && !bills.some(({ id }) => id === resolveOrderId(orderId));
  useEffect(() => {
    if (!isGone || !orderId) return;
    // This till's own payment takes the bill off the list, too.
    const isOwn = () =>
      isPaymentInProgress() ||
      paidCart.get() === epoch ||
      getCart().epoch !== epoch ||
      uncertainSale(getCart()) !== undefined;
    if (isOwn()) return;
    fetchBillOfGuests(orderId).then(
      (present) => present === null && !isOwn() && closeSheet(),
      // Without an answer nobody knows, and the payment will tell.
      () => undefined,
    );
  }, [isGone, orderId, epoch]);
}
