import { addAmounts } from '@meradin/domain/money/amounts';
import type { Tender } from '@meradin/wire/bills/bills';
import type { ActiveOrder } from '@meradin/wire/bills/orders';
import { wasAcked } from '../outbox/ids/memos';
import { resolveOrderId } from '../outbox/ids/serverIds';
import { getLists } from '../outbox/queue/lists';
import { tendersOf } from '../outbox/queue/tendersOf';
import { tenderOfQueued } from '../payment/queuedTender';

type Paid = Pick<Tender, 'method' | 'code_id' | 'amount'>;

const isByCode = ({ method, code_id }: Paid): boolean => method === 'qris_dynamic' || Boolean(code_id);

/** What has come by codes for the bill of all, without what these payments have taken of it. */
export function arrivedBeside(
  { qris_arrived_minor: arrived = 0 }: ActiveOrder,
  tenders: readonly Paid[],
): number | undefined {
  const taken = addAmounts(tenders.filter(isByCode).map(({ amount }) => amount));
  return Math.max(0, arrived - taken) || undefined;
}

/** A guest has paid a code of this bill, and the server would still give their money to whoever asks for the next one. */
export const isCodeUnbooked = (orderId: string): boolean =>
  getLists().queue.some((entry) => {
    if (wasAcked(entry.clientEventId)) return false;
    const isOfBill = (id = '') => resolveOrderId(id) === resolveOrderId(orderId);
    if (entry.kind === 'partialPayment') return isOfBill(entry.orderId) && isByCode(tenderOfQueued(entry));
    return (
      entry.kind === 'closeAndPay' &&
      isOfBill(entry.body.split?.parent_id) &&
      tendersOf(entry.body).some(isByCode)
    );
  });
