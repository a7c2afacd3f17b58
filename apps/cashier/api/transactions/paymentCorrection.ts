import type { CorrectedPayment, CorrectPayment } from '@meradin/wire/transactions/paymentCorrections';
import { apiSend } from '../http/client';

/** Moves a payment to the method that the money really came by. Only the server can do it. */
export const correctPaymentMethod = (
  payment: { orderId: string; paymentId: string },
  body: CorrectPayment,
  managerOverrideToken?: string,
): Promise<CorrectedPayment> =>
  apiSend<CorrectedPayment>(
    'POST',
    `/v1/orders/${encodeURIComponent(payment.orderId)}/payments/${encodeURIComponent(payment.paymentId)}/method`,
    body,
    { approval: managerOverrideToken },
  );
