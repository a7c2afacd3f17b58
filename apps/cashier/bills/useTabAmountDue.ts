import { useMemo } from 'react';
import type { ActiveTab } from '../api/bills/tabsView';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useMeAccess } from '../api/session/me';
import { emptyCart } from '../cart/cart';
import { getTotals } from '../cart/useTotals';
import { useCatalog } from '../catalog/useCatalog';
import { useLocale } from '../i18n/I18nProvider';
import type { CartLine } from '../order/cartLine';
import { cartOfTab } from '../submit/cartOfTab';
import { leftAfterParts } from '../submit/leftAfterParts';
import { useMoneyInHand } from '../submit/moneyInHand';
import { playedOn } from './rentedTime';

/**
 * Tells what is left to pay of a bill, with its taxes and charges and the time that is still played on it. Each bill is
 * summed up once for as long as it is the same.
 */
export function useTabAmountDue(): (bill: ActiveTab) => number {
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  const outlet = useTillOutlet();
  const access = useMeAccess();
  const hand = useMoneyInHand();
  // biome-ignore lint/correctness/useExhaustiveDependencies: outlet and access say which taxes there are, `hand` what was paid here.
  return useMemo(() => {
    const known = new WeakMap<ActiveTab, { more: readonly CartLine[]; due: number }>();
    return (bill) => {
      const more = playedOn(bill);
      const before = known.get(bill);
      if (before?.more === more) return before.due;
      const { order = [], ...rest } = cartOfTab(bill, locale, knownItemsById);
      const cart = { ...emptyCart, ...rest, order: [...order, ...more] };
      const due = leftAfterParts(cart, getTotals(cart));
      known.set(bill, { more, due });
      return due;
    };
  }, [locale, knownItemsById, outlet, access, hand]);
}
