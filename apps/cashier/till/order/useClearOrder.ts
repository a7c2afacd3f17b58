import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { useToast } from '../../kit/toast/useToast';

/** A question before each clearing would be in the way; a slip is taken back instead. */
export function useClearOrder() {
  const t = useT();
  const toast = useToast();
  const vertical = useTillOutlet()?.vertical;
  return () => {
    const before = getCart();
    swapCart(nextGuest(before));
    const { epoch } = getCart();
    const undo = () =>
      changeCart((now) => (now.epoch === epoch && !now.order.length ? { ...before, epoch } : now));
    toast.show(t(shopKey(vertical, 'order.cleared')), {
      ms: 6000,
      action: { label: t('order.undo'), onPress: undo },
    });
  };
}
