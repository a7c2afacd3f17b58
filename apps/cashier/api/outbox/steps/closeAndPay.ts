import type { ClosedOrder } from '@meradin/wire/bills/orderPayments';
import { createChannel } from '../../../platform/createChannel';
import { apiErrorCode } from '../../http/errors';
import { tellQrisToReturn } from '../../payment/qrisToReturn';
import { classifyError, drainErrorMessage, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import { rememberServerId, saveServerIds } from '../ids/serverIds';
import type { EntryOf, OutboxEntry } from '../queue/entry';
import { rentalBlockForBill } from '../refused/rentalBlock';
import { slots } from '../slots';
import { acked, type DrainStep, notYetSynced } from '../step';
import { ackPayment } from './payment';

const closedNews = createChannel<{ clientEventId: string; closed: ClosedOrder }>('closed bills');
/** What the server answered to payments that waited in the queue. */
export const subscribeClosed = closedNews.subscribe;

export const drainCloseAndPay: DrainStep<'closeAndPay'> = async (entry, pass) => {
  const { clientEventId, localOrderId, body } = entry;
  const refused = pass.refused();
  const blocked = rentalBlockForBill(localOrderId, refused) ?? splitBlockForClose(entry, refused);
  if (blocked) return { outcome: 'quarantine', error: blocked };
  const orphan =
    notYetSynced('parent tab', localOrderId) ?? notYetSynced('parent tab', body.split?.parent_id);
  if (orphan) return orphan;

  try {
    const { kitchen_printed } = slots.roundPrinting(clientEventId);
    const closed = await sendEntry<ClosedOrder | undefined>(entry);
    // What this till couldn't print comes to the kitchen by the server.
    const round = { localOrderId: closed?.order_id ?? localOrderId, lines: [] };
    if (!kitchen_printed) await slots.onKitchenRoundAck(clientEventId, 'kitchen', round);
    if (closed) {
      // Others were paid for the whole bill, this guest's part included: whoever asks for it finds it there.
      if (closed.order_id !== localOrderId) {
        rememberServerId(localOrderId, closed.order_id);
        saveServerIds();
      }
      tellQrisToReturn(closed);
      closedNews.emit({ clientEventId, closed });
    }
    return ackPayment(clientEventId, closed);
  } catch (error) {
    const isConflict = classifyError(drainErrorMessage(error)) === '409';
    if (isConflict && isAlreadyClosed409(error)) return acked;
    return failureOutcome(error);
  }
};

const SPLIT_PARKED = 'split_payment_parked:';

/**
 * Parts of a split bill are paid together or looked at together. A part that was set apart only because of another
 * blocks nobody, or the two would block each other for ever.
 */
export function splitBlockForClose(
  { clientEventId, localOrderId, body }: EntryOf<'closeAndPay'>,
  refused: readonly OutboxEntry[],
): string | null {
  const bill = body.split?.parent_id ?? localOrderId;
  const part = refused.find(
    (other) =>
      other.kind === 'closeAndPay' &&
      other.clientEventId !== clientEventId &&
      other.body.split?.parent_id === bill &&
      !other.lastError?.startsWith(SPLIT_PARKED),
  );
  return part ? SPLIT_PARKED + part.clientEventId : null;
}

/** This payment has closed it, or another one that no money of this till came beside: that would have been booked. */
export function isAlreadyClosed409(error: unknown): boolean {
  const code = apiErrorCode(error);
  return code === null || code === 'order_already_closed';
}
