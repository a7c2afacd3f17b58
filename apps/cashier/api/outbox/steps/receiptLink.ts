import type { NewReceiptLink } from '@meradin/wire/payment/receiptLinks';
import { failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import type { OutboxEntry } from '../queue/entry';
import { editLists, loadLists } from '../queue/lists';
import { withRequeued } from '../refused/quarantine';
import { acked, type DrainStep } from '../step';

const SALE = 'sale-local-';

export const drainReceiptLink: DrainStep<'receiptLink'> = async (entry) => {
  const { token, orderId } = entry;
  if (orderId.startsWith('tab-local-')) {
    return { outcome: 'quarantine', error: 'receipt_link_sale_not_synced' };
  }
  // The server keeps a link for a sale that it will only get later.
  const isForSale = orderId.startsWith(SALE);
  const body: NewReceiptLink = isForSale
    ? { token, sale_client_event_id: orderId.slice(SALE.length) }
    : { token, order_id: orderId };
  try {
    await sendEntry(entry, 'POST', '/v1/receipt-links', body);
    return acked;
  } catch (error) {
    const outcome = failureOutcome(error, { conflict: 'acked' });
    if (!isForSale || outcome.outcome !== 'quarantine') return outcome;
    console.warn('outbox: receipt link refused, dropped', error);
    return acked;
  }
};

/** Links for sales wait for nobody's decision: they once were set apart, and are sent again by the sale's event. */
export async function repairParkedReceiptLinks() {
  const isForSale = (entry: OutboxEntry) => entry.kind === 'receiptLink' && entry.orderId.startsWith(SALE);
  const parked = loadLists().quarantine.filter(isForSale);
  if (parked.length > 0) editLists((lists) => withRequeued(lists, parked).lists);
}
