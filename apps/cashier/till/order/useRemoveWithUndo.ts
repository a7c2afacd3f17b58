import { type Cart, removeLines } from '../../cart/cart';
import { changeCart, getCart } from '../../cart/cartStore';
import { afterLastLine, endsWithout } from '../../cart/endOfOrder';
import { getCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import type { CartLine } from '../../order/cartLine';
import { coveredAgain } from '../../order/paidAgain';
import { withoutLostSessions } from '../../packs/offers';
import { useEmptyOrder } from './useClearOrder';

/** Takes a draft out of the order. A slip of the finger is taken back instead of asked about. */
export function useRemoveWithUndo(): (line: CartLine) => void {
  const t = useT();
  const toast = useToast();
  const empty = useEmptyOrder();
  return ({ id, name }) => {
    const before = getCart();
    // On its way to the kitchen, it can only be cancelled.
    if (before.sending.includes(id)) return;
    if (endsWithout(before, [id])) return empty(afterLastLine);
    const without = removeLines(before, [id]);
    const paidNow = withoutLostSessions(without.order, getCatalog().knownItemsById);
    changeCart(() => (paidNow ? { ...without, order: paidNow } : without));
    const left = new Set(without.order.map((line) => line.id));
    const undo = () =>
      changeCart((cart) => (cart.epoch === before.epoch ? restoreLines(cart, before.order, left) : cart));
    toast.show(paidNow ? t('paketSesi.lost') : t('toast.itemRemovedTpl', { name }), {
      ms: 6000,
      wrap: paidNow !== null,
      action: { label: t('order.undo'), onPress: undo },
    });
  };
}

/**
 * Puts back what isn't among the `left`, as near to its old place as what has been sent since allows, with the sessions
 * that it had paid for.
 */
function restoreLines(cart: Cart, before: readonly CartLine[], left: ReadonlySet<string>): Cart {
  const gone = before.filter(({ id }) => !left.has(id));
  const at = Math.max(cart.baseline, before.indexOf(gone[0]!));
  const order = coveredAgain(cart.order, before);
  return { ...cart, order: [...order.slice(0, at), ...gone, ...order.slice(at)] };
}
