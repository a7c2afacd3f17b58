import { useMemo } from 'react';
import type { ActiveTab } from '../api/bills/tabsView';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useMeAccess } from '../api/session/me';
import { emptyCart } from '../cart/cart';
import { dueOf, getTotals } from '../cart/useTotals';
import { useCatalog } from '../catalog/useCatalog';
import { useCurrentLang } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { cartOfTab } from '../submit/cartOfTab';

/** Tells what is left to pay of a bill, with its taxes and charges. Each bill is summed up once. */
export function useTabAmountDue(): (bill: ActiveTab) => number {
  const locale = langToLocale(useCurrentLang());
  const { itemsById } = useCatalog();
  const outlet = useTillOutlet();
  const access = useMeAccess();
  // biome-ignore lint/correctness/useExhaustiveDependencies: outlet and access say which taxes there are.
  return useMemo(() => {
    const known = new WeakMap<ActiveTab, number>();
    return (bill) => {
      let due = known.get(bill);
      if (due === undefined) {
        const cart = { ...emptyCart, ...cartOfTab(bill, locale, itemsById) };
        due = dueOf(cart, getTotals(cart));
        known.set(bill, due);
      }
      return due;
    };
  }, [locale, itemsById, outlet, access]);
}
