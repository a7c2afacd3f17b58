import type {
  CorrectedPayment,
  CorrectPayment,
  TakePaymentBack,
} from '@meradin/wire/transactions/paymentCorrections';
import { apiSend } from '../http/client';

const pathOf = (payment: { orderId: string; paymentId: string }, what: string) =>
  `/v1/orders/${encodeURIComponent(payment.orderId)}/payments/${encodeURIComponent(payment.paymentId)}/${what}`;

/** It never came, or not as much. Only while what it was for is still owed or to come. */
export const takePaymentBack = (
  payment: { orderId: string; paymentId: string },
  body: TakePaymentBack,
  managerOverrideToken?: string,
): Promise<void> => apiSend('POST', pathOf(payment, 'take-back'), body, { approval: managerOverrideToken });

/** Moves a payment to the method that the money really came by. Only the server can do it. */
export const correctPaymentMethod = (
  payment: { orderId: string; paymentId: string },
  body: CorrectPayment,
  managerOverrideToken?: string,
): Promise<CorrectedPayment> =>
  apiSend<CorrectedPayment>('POST', pathOf(payment, 'method'), body, { approval: managerOverrideToken });
