import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import type { Cart } from '../../cart/cart';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { amountInHand } from '../../submit/moneyInHand';
import { parkOnSwap, parkOrder } from '../../submit/parkedOrders';
import { takeInAfter } from '../../titipan/intake/soldFirst';
import { CART_CLEARED_RECORD_DELAY_MS, noteCleared } from './armCartClearedRecord';

/** A question before each clearing would be in the way; a slip is taken back instead. */
export function useClearOrder() {
  const empty = useEmptyOrder();
  return () => empty(nextGuest);
}

/** As the last line goes, all that belonged to its guest goes, too: nobody else is to pay their tip, or get their discount. */
export function useEmptyOrder() {
  const t = useT();
  const toast = useToast();
  const outlet = useTillOutlet();
  return (next: (before: Cart) => Partial<Cart>) => {
    const before = getCart();
    const takeBack = noteCleared(before);
    swapCart(next(before));
    // Nobody pays for it any more: what waited for that is in hand again.
    takeInAfter(outlet?.id ?? '', before);
    const { epoch } = getCart();
    const undo = () => {
      if (!takeBack()) return;
      const isEmpty = getCart().epoch === epoch && getCart().order.length === 0;
      if (isEmpty) return changeCart(() => ({ ...before, epoch }));
      // Somebody else is being served already: it waits with the saved ones.
      const parked = parkOnSwap(before);
      if (!outlet || !parked) return;
      parkOrder(outlet.id, parked);
      toast.show(t('order.restoredAside'));
    };
    const taken = amountInHand(before);
    const cleared = t(shopKey(outlet?.vertical, 'order.cleared'));
    toast.show(taken > 0 ? t('order.clearedPaidTpl', { cleared, amount: fmtIDR(taken) }) : cleared, {
      ms: CART_CLEARED_RECORD_DELAY_MS,
      ...(taken > 0 && { tone: 'warn', wrap: true }),
      action: { label: t('order.undo'), onPress: undo },
    });
  };
}
