import type { MissingVoucher } from '@meradin/wire/bills/bills';
import type { DrainOutcome } from '../outcome';

interface Booked {
  order_id?: string;
  order_number?: string;
  promotion?: unknown;
  voucher_missing?: MissingVoucher;
}

/** Accepted, with the promotion that the server booked otherwise than the till had given it, and a spent voucher. */
export const ackWithPromo = (clientEventId: string, answer: Booked | undefined): DrainOutcome => ({
  outcome: 'acked',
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
