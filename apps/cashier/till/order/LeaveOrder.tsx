/*
 * Offers one chip that swaps the current order for that of a next guest, or nothing when there is
 * neither a draft nor a bill.
 */
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { useCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { useToast } from '../../kit/toast/useToast';
import { swapTo } from '../../submit/swapTo';
import { CartHeaderChip } from './CartHeaderChip';

/** Makes room for the next guest: what wasn't sent is put aside, and a bill stays open. */
export function LeaveOrder({ compact }: { compact: boolean }) {
  const t = useT();
  const toast = useToast();
  const outletId = useTillPairing()?.outletId ?? '';
  // Lines beyond the baseline are unsent: 5 lines over a baseline of 3 leave 2 drafts.
  const hasDrafts = useCart((cart) => cart.order.length > cart.baseline);
  const isOnBill = useCart((cart) => cart.orderId !== null);
  const leave = () => {
    // The toast appears only if swapTo reports true.
    if (swapTo(outletId, nextGuest())) toast.show(t('toast.orderParked'));
  };
  // Checked before the bill, so a bill with unsent lines offers parking.
  if (hasDrafts)
    return <CartHeaderChip icon={I.Hold} label={t('order.park')} compact={compact} onPress={leave} />;
  if (isOnBill)
    return <CartHeaderChip icon={I.Plus} label={t('order.startNew')} compact={compact} onPress={leave} />;
  return null;
}
