import { useMemo, useSyncExternalStore } from 'react';
import { findActiveTab, subscribeActiveTabs } from '../../api/bills/tabsCache';
import { useCart } from '../../cart/cartStore';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale } from '../../i18n/I18nProvider';
import type { CartLine } from '../../order/cartLine';
import { cancelledTabLines } from '../../order/projectTabLines';

const none: readonly CartLine[] = [];

/** What was cancelled of the open bill. Nobody pays for it, so it isn't in the cart. */
export function useCancelledLines(): readonly CartLine[] {
  const orderId = useCart((cart) => cart.orderId);
  const { knownItemsById } = useCatalog();
  const locale = useLocale();
  const bill = useSyncExternalStore(subscribeActiveTabs, () => (orderId ? findActiveTab(orderId) : null));
  return useMemo(() => {
    if (!bill) return none;
    // Time that was only counted anew isn't gone.
    return cancelledTabLines(bill, locale, knownItemsById).filter(
      ({ rentalStopReverted }) => !rentalStopReverted,
    );
  }, [bill, locale, knownItemsById]);
}
