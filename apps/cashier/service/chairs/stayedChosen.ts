import { clockNow } from '../../api/http/serverClock';
import { type Cart, draftsOf } from '../../cart/cart';
import { useCart } from '../../cart/cartStore';
import { getCatalog } from '../../catalog/useCatalog';
import type { CartLine } from '../../order/cartLine';
import { isSamePeople } from '../../order/linePeople';
import { useMinuteNow } from '../../sync/useMinuteNow';
import { getServiceTeam } from '../people/useServiceStaff';
import { minutesOfWork } from './chairs';
import { minutesIn } from './useChairs';

/** What is theirs because it was sold while they were chosen. */
const theirsByChair = (cart: Cart): readonly CartLine[] => {
  const { servedBy } = cart;
  return servedBy ? draftsOf(cart).filter(({ people }) => isSamePeople(people, [servedBy])) : [];
};

/**
 * Nobody serves two at once: who only stayed chosen, and since their last customer paid has had less than half the time
 * that this work takes, can't have done it. Work without a time says nothing, and who is alone did it anyway.
 */
export function hasServedOthers(cart: Cart, nowMs = clockNow()): boolean {
  const { stayedSince, order } = cart;
  if (!stayedSince || getServiceTeam().only) return false;
  const work = theirsByChair(cart).filter(({ cls }) => cls === 'service');
  const minutes = minutesOfWork(work, order, minutesIn(getCatalog().knownItemsById)) ?? 0;
  return nowMs - Date.parse(stayedSince) < minutes * 30_000;
}

/** As if nobody's chair had been tapped. */
export function leaveChair(cart: Cart): Cart {
  const theirs = theirsByChair(cart);
  return {
    ...cart,
    servedBy: null,
    pickedOn: null,
    stayedSince: null,
    askedOnce: false,
    order: cart.order.map((line) => (theirs.includes(line) ? { ...line, people: [] } : line)),
  };
}

/** Whose work the payment books without a question, where others could have done it. */
export function useServedByChair(): string | undefined {
  const onlyStayed = useCart(({ stayedSince }) => stayedSince !== null);
  const nowMs = useMinuteNow(onlyStayed, 15_000);
  return useCart((cart) =>
    theirsByChair(cart).length > 0 && !getServiceTeam().only && !hasServedOthers(cart, nowMs)
      ? cart.servedBy?.name
      : undefined,
  );
}
