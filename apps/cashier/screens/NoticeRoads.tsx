/*
 * Waits for a notification to be opened and turns its action into a move within the till: a bill
 * is resumed, a panel or a stock entry is requested, or a view is opened. Only the bill needs work
 * first, with tabs to fetch and a cart that is read again afterwards. It draws nothing and just
 * has to stay mounted.
 */
import { useEffect, useEffectEvent } from 'react';
import { fetchActiveTabs } from '../api/bills/tabsCache';
import { currentStatus } from '../api/online/onlineStatus';
import { resolveOrderId } from '../api/outbox/ids/serverIds';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { resumeTab } from '../bills/resumeTab';
import { getCart } from '../cart/cartStore';
import { wishForOrder } from '../cart/orderWish';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { useCan } from '../session/permissions/useCan';
import { getView, openView } from '../shell/currentView';
import { onNotificationOpened } from '../shell/notices/notifications';
import { notifOpenRefusalKey, resolveNotifOpen } from '../shell/notices/resolveNotifOpen';
import { requestSettingsPanel } from '../shell/settingsPanel';
import { requestStockEntry } from '../shell/stockEntryRequest';
import { visitTill } from '../till/order/wayBack';

/** Leads from what the bell has told to the bill or the stock that it is about. */
export function NoticeRoads() {
  const t = useT();
  const toast = useToast();
  const outletId = useTillPairing()?.outletId;
  const takesOrders = useCan('sales.order.create');

  const openBill = async (orderId: string) => {
    if (!outletId || !takesOrders) return;
    const wanted = resolveOrderId(orderId);
    // Read anew at each call, as the cart can change during the fetch. Both ids go through
    // `resolveOrderId`, so that they are compared in the same form.
    const now = () => getCart().orderId && resolveOrderId(getCart().orderId!);
    // Asked with no tabs, just to learn whether the till is busy, which spares the fetch. Any
    // other answer is dropped, and the question is put again with the real list.
    const early = resolveNotifOpen(now(), wanted, [], false);
    // A failed fetch becomes null and not an empty list, which would say that no bill is open.
    const tabs = early.kind === 'busy' ? null : await fetchActiveTabs(outletId).catch(() => null);
    // Somebody may have opened another bill meanwhile.
    const outcome = resolveNotifOpen(now(), wanted, tabs, currentStatus() === 'offline');
    if (outcome.kind !== 'open') {
      toast.show(t(notifOpenRefusalKey(outcome) ?? 'error.code.orderNotOpen'), { tone: 'warn', wrap: true });
      return;
    }
    // Where it is open already, nothing would take up the wish.
    if (now() !== wanted || getView() !== 'kasir') wishForOrder();
    if (resumeTab(outcome.tab)) toast.show(t('till.putAside'));
    visitTill(outcome.tab.id);
  };
  // An effect event sees the outlet and the rights of the latest render, though the listener below
  // is subscribed only once per mount.
  const open = useEffectEvent((action: Parameters<Parameters<typeof onNotificationOpened>[0]>[0]) => {
    if (action.type === 'resume_tab') void openBill(action.orderId);
    if (action.type === 'open_panel') requestSettingsPanel(action.panel);
    if (action.type === 'open_goods') openView('titipan');
    if (action.type === 'open_stock') {
      requestStockEntry({ itemId: action.itemId, variantId: null, returnToSell: false });
    }
  });
  useEffect(() => onNotificationOpened((action) => open(action)), []);
  return null;
}
