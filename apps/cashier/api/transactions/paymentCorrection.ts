import type { CorrectedPayment, CorrectPayment } from '@meradin/wire/transactions/paymentCorrections';
import { apiFetch } from '../http/client';
import { JSON_HEADERS } from '../http/request';

/** Moves a payment to the method that the money really came by. Only the server can do it. */
export const correctPaymentMethod = (
  payment: { orderId: string; paymentId: string },
  body: CorrectPayment,
  managerOverrideToken?: string,
): Promise<CorrectedPayment> =>
  apiFetch<CorrectedPayment>(
    `/v1/orders/${encodeURIComponent(payment.orderId)}/payments/${encodeURIComponent(payment.paymentId)}/method`,
    {
      method: 'POST',
      headers: {
        ...JSON_HEADERS,
        ...(managerOverrideToken && { 'X-Manager-Override': `Bearer ${managerOverrideToken}` }),
      },
      body: JSON.stringify(body),
    },
  );
