import type { ActiveTab } from '../api/bills/tabsView';
import { dateNow } from '../api/http/serverClock';
import { currentStatus } from '../api/online/onlineStatus';
import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { outletPayMode } from '../cart/payMode';
import { shouldPrintKitchenTicketOnSend } from '../printer/autoPrint';
import { printOwedRound } from './printOwedRound';
import { ticketLine } from './tabLines';

/**
 * Where guests pay first, the server sends what they have ordered by themselves to the kitchen once it is paid. While it
 * can't be reached, the till that has taken the money does so. Never rejects.
 */
export async function printPaidRound(clientEventId: string, bill: ActiveTab): Promise<void> {
  const held = bill.lines.filter(({ kitchen_state }) => kitchen_state === 'held');
  if (held.length === 0 || outletPayMode(getTillOutlet()) !== 'pay_first') return;
  // A dish that guests share is cooked once: only the server knows whose payment has brought it.
  const isShared = held.some(({ cut_parts }) => cut_parts);
  if (isShared || !shouldPrintKitchenTicketOnSend()) return;
  const { id: orderId, order_number: orderNumber, table_code: tableCode, customer_name } = bill;
  const ticket = {
    lines: held.map(ticketLine),
    orderNumber,
    ...(tableCode && { tableCode }),
    customerName: customer_name ?? undefined,
    fulfillmentType: bill.fulfillment_type,
  };
  const paidAt = { orderId, clientCreatedAt: dateNow().toISOString() };
  // It may have got the payment all the same, and only its answer was lost.
  const maybePrinted = currentStatus() !== 'offline';
  await printOwedRound(clientEventId, ticket, paidAt, { offline: true, maybePrinted }).catch((error) =>
    console.warn('kitchen: a paid round was not printed', error),
  );
}
