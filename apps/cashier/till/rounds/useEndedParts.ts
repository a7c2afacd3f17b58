import { useEffect, useEffectEvent, useRef } from 'react';
import { useActiveTabs } from '../../api/bills/tabs';
import { fetchBillOfGuests } from '../../api/bills/tabsCache';
import type { ActiveTab } from '../../api/bills/tabsView';
import { resolveOrderId } from '../../api/outbox/ids/serverIds';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { billTitle } from '../../bills/billTitle';
import { getCart } from '../../cart/cartStore';
import { useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { amountFor, keepMoneyInHand } from '../../submit/moneyInHand';
import { MONEY_BACK } from './moneyBack';

/**
 * A bill has ended of which this till had taken a part, and the cashier serves others by now: nobody else knows of that
 * money. `useFollowedBill` tells it of the bill before them.
 */
export function useEndedParts(): void {
  const t = useT();
  const toast = useToast();
  const bills = useActiveTabs(useTillPairing()?.outletId);
  const before = useRef<readonly ActiveTab[]>([]);
  const tellIfEnded = useEffectEvent(async (bill: ActiveTab) => {
    const ids = [bill.id, ...bill.lines.flatMap(({ local_id }) => local_id ?? [])];
    if (amountFor(ids) === 0 || (await fetchBillOfGuests(bill.id))) return;
    const { orderId } = getCart();
    const taken = amountFor(ids);
    if (taken === 0 || (orderId && resolveOrderId(orderId) === bill.id)) return;
    keepMoneyInHand(ids);
    const what = t('toast.billEndedTpl', { bill: billTitle(bill, t) });
    toast.show(t('toast.partTakenTpl', { what, amount: fmtIDR(taken) }), MONEY_BACK);
  });
  useEffect(() => {
    if (!bills) return;
    const gone = before.current.filter(({ id }) => !bills.some((bill) => bill.id === id));
    before.current = bills;
    for (const bill of gone) {
      // Without an answer nobody knows, and the next list asks again.
      tellIfEnded(bill).catch(() => {
        before.current = [...before.current, bill];
      });
    }
  }, [bills]);
}
