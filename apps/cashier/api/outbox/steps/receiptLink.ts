import { errorStatus } from '../../http/errors';
import { isLinkOfSale } from '../../payment/writes';
import { isLocalOrderId } from '../../write/clientEventId';
import { sendEntry } from '../drainRequest';
import { resolveOrderId } from '../ids/serverIds';
import type { EntryOf, OutboxEntry } from '../queue/entry';
import { editLists, loadLists } from '../queue/lists';
import { withRequeued } from '../refused/quarantine';
import { acked, type DrainStep } from '../step';
import { failureOf } from './settled';

const NO_BILL = 'receipt_link_sale_not_synced';

export const drainReceiptLink: DrainStep<'receiptLink'> = async (entry) => {
  const { orderId } = entry;
  if (orderId.startsWith('tab-local-')) {
    return { outcome: 'quarantine', error: NO_BILL };
  }
  const isForSale = isLinkOfSale(entry);
  try {
    await sendEntry(isForSale ? entry : { ...entry, orderId: resolveOrderId(orderId) });
    return acked;
  } catch (error) {
    const outcome = failureOf(entry, error);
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
    entry.kind === 'receiptLink' && (isLinkOfSale(entry) || hasBillNow(entry));
  const parked = loadLists().quarantine.filter(isDue);
  if (parked.length > 0) editLists((lists) => withRequeued(lists, parked).lists);
}
