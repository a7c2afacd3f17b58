import type { ClosedOrder, CloseOrder } from '@meradin/wire/bills/orderPayments';
import { createChannel } from '../../../platform/createChannel';
import type { ApiErrorBody } from '../../http/apiError';
import { apiErrorCode } from '../../http/errors';
import { tellQrisToReturn } from '../../payment/qrisToReturn';
import { classifyError, drainErrorMessage, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import type { EntryOf, OutboxEntry } from '../queue/entry';
import { takenHere } from '../queue/takenHere';
import { rentalBlockForBill } from '../refused/rentalBlock';
import { rentalSentAt } from '../rentalSentAt';
import { acked, type DrainStep, notYetSynced } from '../step';
import { ackWithPromo } from './payment';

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
    const path = `/v1/orders/${encodeURIComponent(localOrderId)}/close-and-pay`;
    const closed = await sendEntry<ClosedOrder | undefined>(entry, 'POST', path, closeBody(entry));
    if (closed) {
      tellQrisToReturn(closed);
      closedNews.emit({ clientEventId, closed });
    }
    return ackWithPromo(clientEventId, closed);
  } catch (error) {
    const isConflict = classifyError(drainErrorMessage(error)) === '409';
    if (isConflict && isAlreadyClosed409(error) && !wasPaidTwice(entry, error)) return acked;
    return failureOutcome(error);
  }
};

function closeBody({
  body,
  enqueuedAt,
  authoredOffline,
  clientCreatedAt,
}: EntryOf<'closeAndPay'>): CloseOrder {
  const { rental_stops, client_created_at = clientCreatedAt, ...paid } = body;
  return {
    ...paid,
    ...(rental_stops && {
      rental_stops: rental_stops.map((stop) => ({
        ...stop,
        device_sent_at: rentalSentAt(stop.device_sent_at, enqueuedAt),
      })),
    }),
    actor_authenticated_offline: authoredOffline === true,
    wait_for_open_shift: true,
    queued: true,
    client_created_at,
  };
}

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

export function isAlreadyClosed409(error: unknown): boolean {
  const code = apiErrorCode(error);
  return code === null || code === 'order_already_closed';
}

/** Another till closed the bill meanwhile, and the customer has paid here as well. */
function wasPaidTwice(entry: EntryOf<'closeAndPay'>, error: unknown): boolean {
  const closedBy = (error as { body?: ApiErrorBody }).body?.closed_by_event_id;
  const hasPaid = !entry.body.payment || takenHere(entry) > 0;
  return hasPaid && Boolean(closedBy) && closedBy !== entry.clientEventId;
}
