import { fetchPromotions, refreshPromotions } from '../../api/promo/promotions';
import { raceWithTimeout } from '../../api/write/acknowledgement';
import { changeCart, getCart } from '../../cart/cartStore';
import { tellQuietly } from '../../submit/reductions';

/** So long a guest waits to hear whether an offer still holds. */
const PATIENCE_MS = 2_000;

/** Right before the order is paid: by the offers as they are now. Without an answer, those that were given stand. */
export async function confirmPromotions(): Promise<void> {
  const { promotions, customer, epoch } = getCart();
  if (!promotions.some(({ isHeld }) => !isHeld)) return;
  const read = await raceWithTimeout(fetchPromotions(customer?.id), PATIENCE_MS).catch(() => null);
  if (read?.kind !== 'settled' || getCart().epoch !== epoch) return;
  const now = new Map(read.result.map(({ coupon_code: _, ...promotion }) => [promotion.id, promotion]));
  changeCart((cart) => ({
    ...cart,
    promotions: cart.promotions.map((given) => {
      const definition = given.isHeld ? undefined : now.get(given.id);
      return definition ? { ...given, definition } : given;
    }),
  }));
}

/** The server gives something else than the till did: the guest hears the price without it. */
export function dropPromotions(): void {
  changeCart((cart) => ({ ...cart, promotions: cart.promotions.filter(({ isHeld }) => isHeld) }));
  tellQuietly(getCart());
  void refreshPromotions();
}
