import { useMemo } from 'react';
import type { ActiveTab } from '../api/bills/tabsView';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useMeAccess } from '../api/session/me';
import { emptyCart } from '../cart/cart';
import { getTotals } from '../cart/useTotals';
import { useCatalog } from '../catalog/useCatalog';
import { useCurrentLang } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { cartOfTab } from '../submit/cartOfTab';

const nothing = () => 0;

/**
 * Tells what is left to pay of a bill, with its taxes and charges. Each bill is summed up once; `comingOn` tells what
 * will still be added to it, which may be paid ahead already.
 */
export function useTabAmountDue(
  comingOn: (bill: ActiveTab) => number = nothing,
): (bill: ActiveTab) => number {
  const locale = langToLocale(useCurrentLang());
  const { itemsById } = useCatalog();
  const outlet = useTillOutlet();
  const access = useMeAccess();
  // biome-ignore lint/correctness/useExhaustiveDependencies: outlet and access say which taxes there are.
  return useMemo(() => {
    const known = new WeakMap<ActiveTab, number>();
    return (bill) => {
      let left = known.get(bill);
      if (left === undefined) {
        const cart = { ...emptyCart, ...cartOfTab(bill, locale, itemsById) };
        left = getTotals(cart).totalRounded - cart.paidToDate;
        known.set(bill, left);
      }
      return Math.max(0, left + comingOn(bill));
    };
  }, [locale, itemsById, outlet, access, comingOn]);
}
