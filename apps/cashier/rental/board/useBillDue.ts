import { useMemo } from 'react';
import { useActiveTabs } from '../../api/bills/tabs';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { emptyCart } from '../../cart/cart';
import { dueOf, getTotals } from '../../cart/useTotals';
import { useCatalog } from '../../catalog/useCatalog';
import { useCurrentLang } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import type { CartLine } from '../../order/cartLine';
import { cartOfTab } from '../../submit/cartOfTab';
import type { BillDue } from './tileModel';

/** What is due of the outlet's open bills, by id, also with time that is still being played. */
export function useBillDue(outletId: string): BillDue {
  const bills = useActiveTabs(outletId);
  const locale = langToLocale(useCurrentLang());
  const { itemsById } = useCatalog();
  const outlet = useTillOutlet();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the outlet says which taxes there are.
  return useMemo(() => {
    const known = new Map<string, number>();
    const carts = new Map(bills?.map((bill) => [bill.id, cartOfTab(bill, locale, itemsById)]));
    const withTime = (id: string, time: number): number => {
      const orderId = resolveOrderId(id);
      const key = `${orderId} ${time}`;
      const before = known.get(key);
      if (before !== undefined) return before;
      const bill = carts.get(orderId);
      if (!bill) return time;
      const order = time > 0 ? [...(bill.order ?? []), playedTime(time)] : (bill.order ?? []);
      const cart = { ...emptyCart, ...bill, order };
      const due = dueOf(cart, getTotals(cart));
      known.set(key, due);
      return due;
    };
    return Object.assign((id: string) => withTime(id, 0), { withTime });
  }, [bills, locale, itemsById, outlet]);
}

/** Its taxes are in the amount already; here it only has to be rounded together with the rest. */
const playedTime = (amount: number): CartLine => ({
  id: 'playing',
  name: '',
  qty: 1,
  price: amount,
  lineKind: 'time',
  taxCodeFixed: 'PAJAK_HIBURAN',
  taxAmountFixed: 0,
});
