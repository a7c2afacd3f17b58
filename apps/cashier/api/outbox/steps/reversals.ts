import type { RefundOrder, VoidOrder } from '@meradin/wire/transactions/orderReversals';
import type { ApiError } from '../../http/apiError';
import { apiErrorCode } from '../../http/errors';
import { classifyError, drainErrorMessage, failureOutcome } from '../classify';
import { sendEntry } from '../drainRequest';
import type { DrainOutcome } from '../outcome';
import type { EntryOf } from '../queue/entry';
import { acked, type DrainStep, notYetSynced } from '../step';

export const voidOrderBody = (entry: EntryOf<'voidOrder'>): VoidOrder => ({
  ...reversalOf(entry),
  device_id: entry.deviceId,
  seen: entry.seen,
  kitchen_needs_printer: entry.needsPrinter,
});

export const drainVoidOrder: DrainStep<'voidOrder'> = (entry) =>
  reverse(entry, 'void', voidOrderBody(entry), ['order_already_voided']);

export const drainRefundOrder: DrainStep<'refundOrder'> = (entry) => {
  const { lines = [], amount = 0 } = entry;
  const what =
    lines.length > 0
      ? {
          lines: lines.map(({ orderItemId, quantity }) => ({
            order_item_id: orderItemId,
            quantity: String(quantity),
          })),
        }
      : { ...(amount > 0 && { amount }) };
  // Any other conflict is a refusal: the money would have gone back without anyone knowing of it.
  return reverse(entry, 'refund', { ...reversalOf(entry), ...what } satisfies RefundOrder, [
    null,
    'duplicate_request',
  ]);
};

type Reversal = EntryOf<'voidOrder' | 'refundOrder'>;

const reversalOf = (entry: Reversal) => ({
  reason: entry.reason,
  actor_user_id: entry.actorUserId,
  manager_override_user_id: entry.managerOverrideUserId,
  client_event_id: entry.clientEventId,
  client_created_at: entry.clientCreatedAt,
  actor_authenticated_offline: entry.authoredOffline === true,
});

/** `done` lists the codes by which a conflict says that it has happened. */
async function reverse(
  entry: Reversal,
  action: string,
  body: VoidOrder | RefundOrder,
  done: readonly (string | null)[],
): Promise<DrainOutcome> {
  const orphan = notYetSynced('source order', entry.orderId);
  if (orphan) return orphan;
  try {
    await sendEntry(entry, 'POST', `/v1/orders/${encodeURIComponent(entry.orderId)}/${action}`, body);
    return acked;
  } catch (error) {
    const isConflict = classifyError(drainErrorMessage(error)) === '409';
    if (!isConflict || !done.includes(apiErrorCode(error))) return failureOutcome(error);
    const { order_number, cash_returned_minor } = (error as ApiError).body ?? {};
    return cash_returned_minor
      ? { ...acked, voidedTwice: { orderNumber: String(order_number), amount: Number(cash_returned_minor) } }
      : acked;
  }
}
