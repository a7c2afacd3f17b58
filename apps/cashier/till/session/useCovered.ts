import type { PaketLot } from '@meradin/wire/packs/packages';
import { useCallback, useMemo } from 'react';
import { clockNow } from '../../api/http/serverClock';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { useCart } from '../../cart/cartStore';
import { useCatalog } from '../../catalog/useCatalog';
import type { CartLine } from '../../order/cartLine';
import { lotsLeft, type PaketOffer, paketOffers, takenByLines } from '../../packs/offers';
import { outletDay } from '../../packs/packageDay';
import { useOutletPackages } from '../../packs/useOutletPackages';
import { loadParkedOrders } from '../../submit/parkedOrders';

/** The packages of the customer in hand, less what the orders that wait beside this one use of them. */
function useOwnLots() {
  const outlet = useTillOutlet();
  const { lotsFor } = useOutletPackages(outlet);
  const order = useCart((cart) => cart.order);
  const customerId = useCart((cart) => cart.customer?.id);
  const lotsWithout = useCallback(
    (lines: readonly CartLine[]) => {
      const parked = loadParkedOrders(outlet?.id ?? '').flatMap((each) => each.order);
      return lotsLeft(lotsFor(customerId), customerId, takenByLines([...parked, ...lines]));
    },
    [outlet?.id, lotsFor, customerId],
  );
  return { outlet, order, lotsWithout };
}

/** Also less what this order uses of them. */
export function useLotsLeft(): readonly PaketLot[] {
  const { order, lotsWithout } = useOwnLots();
  return useMemo(() => lotsWithout(order), [lotsWithout, order]);
}

/** What can pay for a line of the order with a session, the best first. */
export function usePaketOffers(): (line: CartLine) => readonly PaketOffer[] {
  const { outlet, order, lotsWithout } = useOwnLots();
  const { knownItemsById: items } = useCatalog();
  return useMemo(() => {
    const none: readonly PaketOffer[] = [];
    if (!outlet) return () => none;
    const lots = lotsWithout([]);
    return ({ itemId, itemVariantId: sizeId }: CartLine) =>
      itemId
        ? paketOffers(itemId, {
            sizeId,
            lines: order,
            lots,
            items,
            outletId: outlet.id,
            today: outletDay(clockNow()),
          })
        : none;
  }, [outlet, lotsWithout, items, order]);
}
