import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { getTotals } from '../../cart/useTotals';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { useToast } from '../../kit/toast/useToast';
import { getTillKind } from '../../order/tillKind';
import { armCartClearedRecord, CART_CLEARED_RECORD_DELAY_MS } from './armCartClearedRecord';

/** A question before each clearing would be in the way; a slip is taken back instead. */
export function useClearOrder() {
  const t = useT();
  const toast = useToast();
  const vertical = useTillOutlet()?.vertical;
  return () => {
    const before = getCart();
    // In a café the kitchen knows what was ordered; in a shop only the cashier does.
    const takeBack = getTillKind().hasRounds
      ? () => true
      : armCartClearedRecord({
          lineCount: before.order.filter(({ parentLocalId }) => !parentLocalId).length,
          amountMinor: getTotals(before).totalRounded,
        });
    swapCart(nextGuest(before));
    const { epoch } = getCart();
    const undo = () => {
      const isEmpty = getCart().epoch === epoch && getCart().order.length === 0;
      if (isEmpty && takeBack()) changeCart(() => ({ ...before, epoch }));
    };
    toast.show(t(shopKey(vertical, 'order.cleared')), {
      ms: CART_CLEARED_RECORD_DELAY_MS,
      action: { label: t('order.undo'), onPress: undo },
    });
  };
}
