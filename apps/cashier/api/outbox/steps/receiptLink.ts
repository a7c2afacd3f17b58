import type { NewReceiptLink } from '@meradin/wire/payment/receiptLinks';
import { errorStatus } from '../../http/errors';
import { isLocalOrderId } from '../../write/clientEventId';
import { failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import { resolveOrderId } from '../ids/serverIds';
import type { EntryOf, OutboxEntry } from '../queue/entry';
import { editLists, loadLists } from '../queue/lists';
import { withRequeued } from '../refused/quarantine';
import { acked, type DrainStep } from '../step';

const SALE = 'sale-local-';
const NO_BILL = 'receipt_link_sale_not_synced';

export const drainReceiptLink: DrainStep<'receiptLink'> = async (entry) => {
  const { token, orderId } = entry;
  if (orderId.startsWith('tab-local-')) {
    return { outcome: 'quarantine', error: NO_BILL };
  }
  // The server keeps a link for a sale that it will only get later.
  const isForSale = orderId.startsWith(SALE);
  const body: NewReceiptLink = isForSale
    ? { token, sale_client_event_id: orderId.slice(SALE.length) }
    : { token, order_id: resolveOrderId(orderId) };
  try {
    await sendEntry(entry, 'POST', '/v1/receipt-links', body);
    return acked;
  } catch (error) {
    const outcome = failureOutcome(error, { conflict: 'acked' });
    // Of a sale that isn't in the restored data, nobody can show a receipt.
    const isDropped = isForSale || errorStatus(error) === 404;
    if (!isDropped || outcome.outcome !== 'quarantine') return outcome;
    console.warn('outbox: receipt link refused, dropped', error);
    return acked;
  }
};

/** The receipt of a bill that the server has refused, and has taken since. */
const hasBillNow = ({ orderId, lastError }: EntryOf<'receiptLink'>) =>
  lastError === NO_BILL && !isLocalOrderId(resolveOrderId(orderId));

/** Links wait for nobody's decision: what once was set apart is sent again as soon as it can be. */
export async function repairParkedReceiptLinks() {
  const isDue = (entry: OutboxEntry) =>
    entry.kind === 'receiptLink' && (entry.orderId.startsWith(SALE) || hasBillNow(entry));
  const parked = loadLists().quarantine.filter(isDue);
  if (parked.length > 0) editLists((lists) => withRequeued(lists, parked).lists);
}
