import { useActiveTabs } from '../../api/bills/tabs';
import { useTillPairing } from '../../api/outlet/useTillOutlet';
import { billEndText } from '../../bills/billEndText';
import { resumeTab } from '../../bills/resumeTab';
import { emptyCart } from '../../cart/cart';
import { useEditorText } from '../../catalog/editor/useEditorText';
import { fmtIDR } from '../../kit/format/money';
import { useToast } from '../../kit/toast/useToast';
import { isOfMember } from '../../payment/payingNow';
import { amountOf } from '../../payment/tenders';
import { amountInHand, partsInHand } from '../../submit/moneyInHand';
import type { ParkedOrderListProps } from '../../submit/ParkedOrderList';
import { ParkedOrdersSheet } from '../../submit/ParkedOrdersSheet';
import { cartOfParked, discardParked, useParkedOrders } from '../../submit/parkedOrders';
import { restoreParked } from '../../submit/swapTo';
import { followParked, isForBill } from '../../submit/takeUpParked';
import { closeSheet } from '../sheets';
import { CART_CLEARED_RECORD_DELAY_MS, noteCleared } from './armCartClearedRecord';
import { lowerToStock, type ShortGoods } from './lowerToStock';

/** Orders that wait for their guests to come back, and what can be done with them. */
export function useParked(onResumed: () => void): ParkedOrderListProps {
  const t = useEditorText();
  const toast = useToast();
  const outletId = useTillPairing()?.outletId ?? '';
  const parked = useParkedOrders(outletId);
  const bills = useActiveTabs(outletId);
  const tellShort = (short: readonly ShortGoods[]) => {
    if (short.length === 0) return;
    const lines = short.map(({ name, available, from, to }) =>
      to === undefined
        ? t('retail.stockCap.resumeCheckTpl', { name, qty: available })
        : t('retail.stockCap.resumeLoweredTpl', { name, from, to }),
    );
    toast.show(lines.join('\n'), { tone: 'warn', ms: 6_000, wrap: true });
  };
  return {
    parked,
    onRestore: async (id) => {
      const entry = parked.find((each) => each.id === id);
      const known = entry && bills?.find((tab) => isForBill(entry, tab));
      const end = known ?? (entry?.bill?.orderId ? await followParked(outletId, entry.bill.orderId) : null);
      const bill = end && typeof end === 'object' ? end : undefined;
      const isTableTaken = (tableId: string) => bills?.some(({ table_id }) => table_id === tableId) ?? false;
      if (bill) {
        resumeTab(bill);
        toast.show(known ? t('toast.orderRestored') : billEndText(t, bill), {
          tone: known ? 'success' : 'warn',
          wrap: true,
        });
      } else if (restoreParked(outletId, id, isTableTaken)) {
        const isBillGone = entry?.bill && bills;
        if (isBillGone) toast.show(billEndText(t, end, true), { tone: 'warn', ms: 7000, wrap: true });
        else toast.show(t('toast.orderRestored'), { tone: 'success' });
        void lowerToStock().then(tellShort);
      }
      onResumed();
    },
    onDiscard: (id) => {
      const entry = parked.find((each) => each.id === id);
      // Goods that were put aside first are gone without a sale all the same.
      const takeBack = entry ? noteCleared({ ...emptyCart, ...cartOfParked(entry) }) : () => true;
      // What was paid for an open bill stays with it, and a member's own money is taken only with a sale.
      const taken =
        entry && !entry.bill ? amountInHand(entry) - amountOf(partsInHand(entry).filter(isOfMember)) : 0;
      const putBack = discardParked(outletId, id);
      const cleared = t('toast.heldOrderDiscarded');
      toast.show(taken > 0 ? t('order.clearedPaidTpl', { cleared, amount: fmtIDR(taken) }) : cleared, {
        tone: 'warn',
        wrap: taken > 0,
        ms: CART_CLEARED_RECORD_DELAY_MS,
        action: { label: t('order.undo'), onPress: () => takeBack() && putBack() },
      });
    },
  };
}

export const Parked = () => <ParkedOrdersSheet open onClose={closeSheet} {...useParked(closeSheet)} />;
