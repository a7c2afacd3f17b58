import type { LiveQrisCharge, QrisCharge, QrisStatus } from '@meradin/wire/payment/qris';
import { isCodeUnbooked } from '../bills/arrivedByCode';
import { paidWith } from '../bills/payTogether';
import { apiFetch, apiSend } from '../http/client';
import { apiErrorCodeOf, errorMessage } from '../http/errors';
import { drainWithin } from '../outbox/drain';

const CHARGES = '/v1/payments/midtrans/qris';
/** So long a guest waits for the code before theirs: until its payment is sent, or until it ends for one with cash in hand. */
const PATIENCE_MS = 4_000;

/** The outlet's gateway is switched off: there are no codes for exact amounts. */
export class MidtransDisabledError extends Error {
  override name = 'MidtransDisabledError';
  constructor() {
    super('midtrans_disabled');
  }
}

/** The guest before has paid theirs, which the server doesn't know yet: it would count for the next one, too. */
function refuseUnbooked(orderId: string): void {
  if (isCodeUnbooked(orderId)) throw new Error('qris: the payment by the last code waits to be sent');
}

/** A code for a bill that the server knows, and those that are paid with it. */
export async function chargeMidtransQRIS(orderId: string, amount: number): Promise<QrisCharge> {
  if (isCodeUnbooked(orderId)) await drainWithin(PATIENCE_MS);
  refuseUnbooked(orderId);
  try {
    return await apiSend<QrisCharge>('POST', `${CHARGES}/charge`, {
      order_id: orderId,
      amount,
      other_order_ids: paidWith(orderId),
    });
  } catch (error) {
    const isOff =
      apiErrorCodeOf(error) === 'midtrans_disabled' || /midtrans_disabled/i.test(errorMessage(error));
    throw isOff ? new MidtransDisabledError() : error;
  }
}

export const fetchQRISStatus = (paymentId: string): Promise<QrisStatus> =>
  apiFetch<QrisStatus>(`${CHARGES}/${paymentId}/status`);

export const cancelMidtransQRIS = (paymentId: string): Promise<unknown> =>
  apiSend('POST', `${CHARGES}/${paymentId}/cancel`, undefined, { timeoutMs: PATIENCE_MS });

/** The code that a bill has already. */
export async function fetchOrderLiveCharge(orderId: string): Promise<LiveQrisCharge> {
  refuseUnbooked(orderId);
  return apiFetch<LiveQrisCharge>(`/v1/orders/${encodeURIComponent(orderId)}/live-charge`);
}
