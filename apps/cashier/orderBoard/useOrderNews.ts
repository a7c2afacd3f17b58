/*
 * Listens for newly created orders while the cashier looks at another view. Each is noted at once;
 * those that came by polling are also fetched and, unless they are this till's own, announced with
 * a sound and a toast.
 */
import { fetchActiveTab } from '../api/bills/tabsCache';
import { isMadeHere } from '../api/outbox/ids/serverIds';
import { peekBoolPref } from '../api/outlet/settingsPrefs';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import { useOrderStream } from '../api/stream/stream';
import { useT } from '../i18n/I18nProvider';
import { useToast } from '../kit/toast/useToast';
import { getView } from '../shell/currentView';
import { playNewOrderSound } from '../shell/newOrderChime';
import { isOwnBill, noteNewOrder } from './newOrders';

export const ORDERS_VIEW = 'pesanan-aktif';

/** Notes what other tills have opened. Without the stream of events it comes late, so the cashier is told of it. */
export function useOrderNews(): void {
  const t = useT();
  const toast = useToast();

  async function tell(orderId: string) {
    // Both checks need no request, so they come before the fetch.
    if (isMadeHere(orderId) || !peekBoolPref('notif.onlineOrder', true)) return;
    const tab = await fetchActiveTab(orderId);
    if (!tab || isOwnBill(tab)) return;
    void playNewOrderSound();
    const { table_code: code, order_number: number } = tab;
    // The table's code if there is one, else the kind of order, with dine_in where none is given.
    const place = code
      ? t('order.tableTpl', { code })
      : t(`fulfillment.${tab.fulfillment_type ?? 'dine_in'}`);
    toast.show(t('toast.newPolledOrder', { label: `${place} (${number})` }), { tone: 'warn', ms: 5000 });
  }

  useOrderStream(useTillPairing()?.outletId ?? null, ({ topic, order_id, polled }) => {
    if (topic !== 'order.created' || getView() === ORDERS_VIEW) return;
    noteNewOrder(order_id);
    // A failed fetch costs only the announcement: the order has been noted already.
    if (polled) tell(order_id).catch(() => undefined);
  });
}
