import type { PaketLot } from '@meradin/wire/packs/packages';
import { useMemo } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCart } from '../../cart/cartStore';
import { useCatalog } from '../../catalog/useCatalog';
import type { CartLine } from '../../order/cartLine';
import { lotsLeft, type PaketOffer, paketOffers, takenByLines } from '../../packs/offers';
import { useOutletPackages } from '../../packs/useOutletPackages';
import { loadParkedOrders } from '../../submit/parkedOrders';

/** The packages of the customer in hand, less what this order and those that wait beside it use of them. */
export function useLotsLeft(): readonly PaketLot[] {
  const outlet = useTillOutlet();
  const { lotsFor } = useOutletPackages(outlet);
  const order = useCart((cart) => cart.order);
  const customerId = useCart((cart) => cart.customer?.id);
  return useMemo(() => {
    const parked = loadParkedOrders(outlet?.id ?? '').flatMap((each) => each.order);
    return lotsLeft(lotsFor(customerId), customerId, takenByLines([...parked, ...order]));
  }, [outlet?.id, lotsFor, order, customerId]);
}

/** What can pay for a line of the order with a session, the best first. */
export function usePaketOffers(): (line: CartLine) => readonly PaketOffer[] {
  const outlet = useTillOutlet();
  const { lotsFor } = useOutletPackages(outlet);
  const { knownItemsById: items } = useCatalog();
  const order = useCart((cart) => cart.order);
  const customerId = useCart((cart) => cart.customer?.id);
  return useMemo(() => {
    const none: readonly PaketOffer[] = [];
    if (!outlet) return () => none;
    const parked = loadParkedOrders(outlet.id).flatMap((each) => each.order);
    const lots = lotsLeft(lotsFor(customerId), customerId, takenByLines(parked));
    return ({ itemId, itemVariantId: sizeId }: CartLine) =>
      itemId
        ? paketOffers(itemId, {
            ...{ sizeId, lines: order, lots, items },
            ...{ outletId: outlet.id, now: clockNow() },
          })
        : none;
  }, [outlet, lotsFor, items, order, customerId]);
}
