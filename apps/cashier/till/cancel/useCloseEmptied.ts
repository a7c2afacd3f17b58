import { findActiveTab } from '../../api/bills/tabsCache';
import { voidTab } from '../../api/bills/tabsVoid';
import { translateApiError } from '../../api/http/translateApiError';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { cartIdentity } from '../../cart/cartIdentity';
import { getCart } from '../../cart/cartStore';
import { nextGuest } from '../../cart/nextGuest';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import { useGuarded } from '../../session/approval/useGuarded';
import type { ManagerApproval } from '../../session/approval/useManagerPin';
import { useCapMode } from '../../session/permissions/useCan';
import { getStaffSession } from '../../session/staffSession';
import { swapTo } from '../../submit/swapTo';

/** Ends a bill of which everything was cancelled, so that its table is free again. */
export function useCloseEmptied(): () => Promise<void> {
  const t = useT();
  const toast = useToast();
  const reason = t('cancelLine.allCancelled');
  const { isOffered, run } = useGuarded('sales.void.open', { title: t('till.closeEmptied') });
  const mayCancelLines = useCapMode('sales.line.cancel') !== 'deny';
  return async () => {
    const cart = getCart();
    const { orderId } = cart;
    const outlet = getTillOutlet();
    if (!orderId || !outlet) return;
    const close = async (approval: ManagerApproval | null) => {
      // First, or the till would think that another one has closed the bill.
      swapTo(outlet.id, nextGuest(cart));
      try {
        const actorUserId = getStaffSession()?.staffId ?? '';
        await voidTab(orderId, { reason, actorUserId, approval: approval ?? undefined });
        toast.show(t('toast.emptiedClosed'), { tone: 'success' });
      } catch (error) {
        toast.show(translateApiError(error, t, 'error.billNotChanged'), { tone: 'warn' });
      }
    };
    // Its guests have paid apart, or whoever could cancel the last dish is at the till: nothing is taken back.
    if (findActiveTab(orderId)?.split_paid_count || mayCancelLines) await close(null);
    else if (isOffered) await run(close, { subtitle: `${cartIdentity(cart, t)} · ${reason}` });
    else toast.show(t('toast.lineCancelDenied'), { tone: 'warn' });
  };
}
