import { useMemo } from 'react';
import { useMeAccess } from '../../api/me';
import type { ActiveTab } from '../../api/tabsView';
import { useCatalog } from '../../catalog/useCatalog';
import { useCurrentLang } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { cartOfTab } from '../../submit/cartOfTab';
import { emptyCart } from '../../till/cart';
import { useTillOutlet } from '../../till/useTillOutlet';
import { dueOf, getTotals } from '../../till/useTotals';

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
