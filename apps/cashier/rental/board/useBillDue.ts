/*
 * Works out what is left to pay on open bills by turning each into a cart and taking its totals
 * less the parts paid. Time still being played joins the cart as one more line, so that it is
 * rounded with the rest. The hook gives back one function with further ones attached, and all of
 * them look bills up by their resolved order id. Sums are remembered until the bills, locale,
 * catalogue, outlet or money in hand change.
 */
import { addAmounts } from '@meradin/domain/money/amounts';
import { useMemo } from 'react';
import { withAbsorbed } from '../../api/bills/mergedTab';
import { useActiveTabs } from '../../api/bills/tabs';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { useTillOutlet } from '../../api/outlet/useTillOutlet';
import { emptyCart } from '../../cart/cart';
import { overpaidOnPlainTab } from '../../cart/handBack';
import { getTotals } from '../../cart/useTotals';
import { useCatalog } from '../../catalog/useCatalog';
import { useLocale } from '../../i18n/I18nProvider';
import type { CartLine } from '../../order/cartLine';
import { cartOfTab } from '../../submit/cartOfTab';
import { leftAfterParts } from '../../submit/leftAfterParts';
import { useMoneyInHand } from '../../submit/moneyInHand';
import type { BillDue, PlayerTime } from './billDue';

/** What is due of the outlet's open bills, by id, also with time that is still being played. */
export function useBillDue(outletId: string): BillDue {
  const bills = useActiveTabs(outletId);
  const locale = useLocale();
  const { knownItemsById } = useCatalog();
  const outlet = useTillOutlet();
  const hand = useMoneyInHand();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the outlet says which taxes there are, `hand` what was paid here.
  return useMemo(() => {
    const known = new Map<string, number>();
    const byId = new Map(bills?.map((bill) => [bill.id, bill]));
    const due = (ids: readonly string[], time: number, isOvertimeAnew = false): number => {
      // The flag belongs in the key: the same bills with the same time give another sum once their
      // overtime lines are left out.
      const key = `${ids.join()} ${time} ${isOvertimeAnew}`;
      const before = known.get(key);
      if (before !== undefined) return before;
      const [first, ...others] = ids.flatMap((id) => byId.get(id) ?? []);
      // None of these bills is open, so the time alone is due.
      if (!first) return time;
      const { order = [], ...bill } = cartOfTab(others.reduce(withAbsorbed, first), locale, knownItemsById);
      // Overtime already on the bill gives way to the figure passed in as `time`; with both, it
      // would be charged twice.
      const lines = isOvertimeAnew ? order.filter((line) => !isOvertime(line)) : order;
      const cart = { ...emptyCart, ...bill, order: time > 0 ? [...lines, playedTime(time)] : lines };
      const sum = leftAfterParts(cart, getTotals(cart));
      known.set(key, sum);
      return sum;
    };
    const withTime = (id: string, time: number) => due([resolveOrderId(id)], time);
    const ofPlayers: BillDue['ofPlayers'] = (players) => {
      // Players whose bill isn't open drop out here, and their overtime with them. Two on bill A
      // with 10,000 and 5,000 and one on B with 20,000 give the ids A and B once each, and a time
      // of 35,000.
      const paying = players.filter(({ orderId }: PlayerTime) => byId.has(resolveOrderId(orderId)));
      const ids = new Set(paying.map(({ orderId }) => resolveOrderId(orderId)));
      return due([...ids], addAmounts(paying.map(({ overtime }) => overtime)), true);
    };
    const back = (id: string) => {
      const bill = byId.get(resolveOrderId(id));
      // Without a payment nothing can be overpaid, so no cart is built.
      if (!bill?.paid_to_date_minor) return 0;
      const cart = { ...emptyCart, ...cartOfTab(bill, locale, knownItemsById) };
      return overpaidOnPlainTab(cart, getTotals(cart));
    };
    return Object.assign((id: string) => withTime(id, 0), { withTime, back, ofPlayers });
  }, [bills, locale, knownItemsById, outlet, hand]);
}

const isOvertime = ({ rentalDetail }: CartLine) => rentalDetail?.['overtimeMinutes'] !== undefined;

/** Its taxes are in the amount already; here it only has to be rounded together with the rest. */
export const playedTime = (amount: number): CartLine => ({
  id: 'playing',
  name: '',
  qty: 1,
  price: amount,
  lineKind: 'time',
  taxCodeFixed: 'PAJAK_HIBURAN',
  taxAmountFixed: 0,
});
