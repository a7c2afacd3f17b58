import type { SaleAnswer } from '@meradin/wire/bills/sales';
import type { DrainOutcome } from '../outcome';

/** What a sale and a bill that is paid are answered alike. */
type Booked = Pick<
  SaleAnswer,
  'order_id' | 'order_number' | 'promotion' | 'voucher_missing' | 'due_minor' | 'overpaid_minor'
>;

/**
 * Accepted, with all that somebody has to hear: another sum than the one that was paid, the promotion that the server
 * booked otherwise than the till had given it, and a spent voucher.
 */
export const ackPayment = (clientEventId: string, answer: Booked | undefined): DrainOutcome => ({
  outcome: 'acked',
  ...gapOf(answer),
  ...(answer?.order_id &&
    answer.order_number && {
      booked: {
        orderId: answer.order_id,
        orderNumber: answer.order_number,
        ...(answer.due_minor && { isPart: true }),
      },
    }),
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
function gapOf({ order_number: orderNumber = '', due_minor, overpaid_minor }: Partial<Booked> = {}) {
  return {
    ...(due_minor && { stillDue: { orderNumber, amount: due_minor } }),
    ...(overpaid_minor && { overpaid: { orderNumber, amount: overpaid_minor } }),
  };
}
