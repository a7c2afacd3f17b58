/*
 * Gives the rental units four ways into the till: open a bill, begin another for the same player,
 * pay one or several, or check one. Paying and checking both reuse the opening step, and a toast
 * tells the cashier when the ticket in the till had to give way.
 */
import { useMemo } from 'react';
import type { ActiveTab } from '../api/bills/tabsView';
import { resumeTab } from '../bills/resumeTab';
import { getCart } from '../cart/cartStore';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import type { BillRoads } from '../rental/unit/useUnitController';
import { useTillActions } from '../till/order/actions';
import { beginForPlayer } from '../till/order/beginForPlayer';
import { beginInTill, visitTill } from '../till/order/wayBack';
import { payBills } from '../till/pay/payBills';

/** From a unit to the till, which alone takes orders and money. */
export function useBillRoads(): BillRoads {
  const t = useT();
  const toast = useToast();
  const { pay, billCheck } = useTillActions();
  return useMemo((): BillRoads => {
    const order = (bill: ActiveTab) => {
      if (resumeTab(bill)) toast.show(t('till.putAside'));
      visitTill(bill.id);
    };
    return {
      order,
      orderAnew: (session, player) => {
        if (beginForPlayer(session, player)) toast.show(t('till.putAside'));
        // Read after beginForPlayer has run, so the epoch is that of the cart as it stands then.
        beginInTill(getCart().epoch);
      },
      pay: (...bills) => void payBills(bills, { take: order, pay }),
      check: (bill) => {
        order(bill);
        // Takes no bill, so the bill has to be opened first.
        billCheck();
      },
    };
  }, [t, toast, pay, billCheck]);
}
