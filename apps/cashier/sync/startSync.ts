/*
 * Ties syncing to the rest of the program when it starts: late news begins to listen, slots get
 * the functions that other modules call through them, and on the web a guard watches over leaving
 * the page.
 */
import { Platform } from 'react-native';
import { billNameOf } from '../api/bills/tabsCache';
import { isEntryHeld } from '../api/outbox/queue/guard';
import { loadLists } from '../api/outbox/queue/lists';
import { slots } from '../api/outbox/slots';
import { hasUnconfirmedQueue } from '../api/storage/fastStorage';
import { installLeaveGuard, type LeaveProbe } from '../api/storage/saveGuard';
import { findKnownSale } from '../api/transactions/recentOrdersCache';
import { isPaymentInProgress } from '../api/write/paymentInProgress';
import { refreshCatalog } from '../catalog/catalogStore';
import { pillSlots } from '../shell/sync/useSyncPill';
import { startLateNews } from './lateNews';

/** What would be lost with the page. */
export const leaveProbe: LeaveProbe = {
  // Loads the lists anew at each call, so the answer fits the queue of that moment; held entries
  // don't count.
  queuedSendable: () => loadLists().queue.some((entry) => !isEntryHeld(entry)),
  unconfirmedQueue: hasUnconfirmedQueue,
  paymentInProgress: isPaymentInProgress,
};

/** Once, when the program starts. */
export function startSync(): void {
  startLateNews();
  pillSlots.refreshCatalog = refreshCatalog;
  // The tabs cache is asked first, and a known sale only when it has no name for the order.
  slots.billName = (orderId) => billNameOf(orderId) ?? saleName(orderId);
  if (Platform.OS === 'web') installLeaveGuard(window, leaveProbe);
}

function saleName(orderId: string) {
  const sale = findKnownSale(orderId);
  return sale && { number: sale.order_number, tableCode: sale.table_code };
}
