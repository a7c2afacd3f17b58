/*
 * Carries a confirmed cancel from the sheet to the queue and turns the outcome into a toast. The
 * cart is read once per call, so the question whether the kitchen is concerned and the cancel
 * itself rest on the same one. The toast may carry a button that marks the item as sold out.
 */
import { isTempOutActive } from '@meradin/domain/catalog/availability';
import { translateApiError } from '../../api/http/translateApiError';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { getCart } from '../../cart/cartStore';
import { TEMP_OUT_CAPABILITY } from '../../catalog/tempOut/tempOutLongPress';
import { useTempOut } from '../../catalog/tempOut/useTempOutSheet';
import { getCatalog } from '../../catalog/useCatalog';
import { useT } from '../../i18n/I18nProvider';
import type { ToastOptions } from '../../kit/toast/createToaster';
import { UNDO_MS } from '../../kit/toast/undoMs';
import { useToast } from '../../kit/toast/useToast';
import { withKitchenTold } from '../../kitchen/withKitchenTold';
import { useCan } from '../../session/permissions/useCan';
import { type ConfirmedCancel, dishesOf, executeCancel } from './executeCancel';

/**
 * Cancels, and says what was cancelled. What was out of stock comes back to the shelf, and would be sold again: who may do so
 * marks it as sold out. Of a refusal the cashier hears in `useRefusedCancels`.
 */
export function useExecuteCancel(): (cancel: ConfirmedCancel) => Promise<void> {
  const t = useT();
  const toast = useToast();
  const mayMark = useCan(TEMP_OUT_CAPABILITY);
  const { change } = useTempOut();
  const markOut = ({ line, reason }: ConfirmedCancel): ToastOptions | false => {
    const item = getCatalog().itemsById.get(line.itemId ?? '');
    // The cancel carries only the text of its reason, so it is compared with the translated one. A
    // preset of the business with the same wording counts as well.
    const isOut = reason === t('phone.cart.void.reason.stockOut');
    // False, spread into the toast's options, adds nothing: the toast then has no button and keeps
    // its own duration.
    if (!item || !isOut || !mayMark || isTempOutActive(item.temp_out_until)) return false;
    const marked = { id: item.id, name: line.name, tempOutReason: reason };
    // The third argument is the way back, which restores the same item.
    const mark = () => void change('mark', marked, () => void change('restore', marked));
    return { ms: UNDO_MS, action: { label: t('tempOut.mark'), onPress: mark } };
  };
  return async (cancel) => {
    const { line, qty } = cancel;
    const about = { name: line.name, qty, total: line.qty };
    const cart = getCart();
    // Asked before the cancel is awaited, as the cached bill may change meanwhile. It is empty for
    // a fine, or for a dish that other guests still share.
    const isKitchens = dishesOf(cart, [line]).length > 0;
    try {
      // Without an `orderId` on the cart `executeCancel` throws at once, which the `try` also
      // catches.
      if ((await executeCancel(cart, cancel)) === 'refused') return;
      // One of three gives the partial text with `qty` 1 and `total` 3; three of three gives the
      // other.
      const said = t(qty < line.qty ? 'toast.itemPartialCancelled' : 'toast.itemCancelledNamed', about);
      const text = isKitchens ? withKitchenTold(said, t, getTillOutlet()) : said;
      toast.show(text, { tone: 'warn', wrap: true, ...markOut(cancel) });
    } catch (error) {
      toast.show(translateApiError(error, t, 'error.lineNotCancelled'), { tone: 'warn' });
    }
  };
}
