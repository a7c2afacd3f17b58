import { useMemo } from 'react';
import type { ActiveTab } from '../api/bills/tabsView';
import { type Cart, emptyCart } from '../cart/cart';
import { getTotals } from '../cart/useTotals';
import { getCatalog } from '../catalog/useCatalog';
import { useLocale } from '../i18n/I18nProvider';
import type { CartLine } from '../order/cartLine';
import { effectiveCustomerName } from '../order/customerName';
import { cartOfTab } from '../submit/cartOfTab';
import { leftAfterParts } from '../submit/leftAfterParts';
import { useMoneyInHand } from '../submit/moneyInHand';
import { playedOn } from './rentedTime';

/**
 * An open bill as the cart would have it, with the name of its guest, and what is left to pay. `more` is what comes to
 * it without being on it yet: the time that is still played.
 */
export function useBillFacts(
  bill: ActiveTab,
  more: readonly CartLine[] = playedOn(bill),
): { cart: Cart; due: number } {
  const locale = useLocale();
  const hand = useMoneyInHand();
  // biome-ignore lint/correctness/useExhaustiveDependencies: `hand` says what was paid here.
  return useMemo(() => {
    const cart = { ...emptyCart, ...cartOfTab(bill, locale, getCatalog().knownItemsById) };
    const customerName = effectiveCustomerName(cart.customer, cart.customerName) ?? '';
    const whole = { ...cart, order: [...cart.order, ...more] };
    return { cart: { ...cart, customerName }, due: leftAfterParts(whole, getTotals(whole)) };
  }, [bill, locale, more, hand]);
}
