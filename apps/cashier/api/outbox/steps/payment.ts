import type { MissingVoucher } from '@meradin/wire/bills/bills';
import type { DrainOutcome } from '../outcome';

interface Booked {
  order_id?: string;
  order_number?: string;
  promotion?: unknown;
  voucher_missing?: MissingVoucher;
  due_minor?: number;
  overpaid_minor?: number;
}

/**
 * Accepted, with all that somebody has to hear: another sum than the one that was paid, the promotion that the server
 * booked otherwise than the till had given it, and a spent voucher.
 */
export const ackPayment = (clientEventId: string, answer: Booked | undefined): DrainOutcome => ({
  outcome: 'acked',
  ...gapOf(answer),
  ...(answer?.order_id &&
    answer.order_number && { booked: { orderId: answer.order_id, orderNumber: answer.order_number } }),
  ...(answer?.voucher_missing && {
    voucherQuarantined: {
      code: answer.voucher_missing.code,
      orderId: answer.order_id ?? '',
      reason: 'voucher_missing',
      orderNumber: answer.order_number,
      missing: answer.voucher_missing.missing_minor,
    },
  }),
  ...(answer?.promotion != null && { promoRejected: { clientEventId, promotion: answer.promotion } }),
});

/** Another till had changed meanwhile what was paid for here: so much is missing, or goes back. */
function gapOf({ order_number: orderNumber = '', due_minor, overpaid_minor }: Booked = {}) {
  return {
    ...(due_minor && { stillDue: { orderNumber, amount: due_minor } }),
    ...(overpaid_minor && { overpaid: { orderNumber, amount: overpaid_minor } }),
  };
}
