import { wasNotSent } from '../../api/http/errors';
import { isRefusal } from '../../api/write/refusal';
import type { LineRefund } from '../api/orderReversals';
import type { RefundWay } from './refundLegs';

export type RefundAttempt = LineRefund & {
  clientEventId: string;
  expectedAmountMinor: number;
  /** As it was said at the press: of an order that has the refund already, nothing can be worked out again. */
  way: RefundWay;
};

/** By order: refunds that were sent and of which nobody knows whether the server has booked them. */
const unanswered = new Map<string, RefundAttempt>();

/**
 * The refund that has to be settled before another one of this order. Sent again as it was, it is booked once; with
 * other lines under the same id, the server would take it for the first.
 */
export const unansweredRefund = (orderId: string): RefundAttempt | undefined => unanswered.get(orderId);

/** Without a failure it was booked. Gives whether it is certain what became of it. */
export function noteRefundAnswer(attempt: RefundAttempt, failure?: unknown): boolean {
  const isSettled = failure === undefined || wasNotSent(failure) || isRefusal(failure);
  if (isSettled) unanswered.delete(attempt.orderId);
  else unanswered.set(attempt.orderId, attempt);
  return isSettled;
}
