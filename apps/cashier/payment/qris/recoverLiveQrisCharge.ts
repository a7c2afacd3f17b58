import type { QrisCharge } from '@meradin/wire/qris';
import { ApiError } from '../../api/http/apiError';
import { fetchOrderLiveCharge } from '../../api/qris';
import { loadQrisCharge } from './savedCharge';

export interface LiveChargeRecovery {
  charge: QrisCharge;
  /** The guest has paid it already. */
  settled: boolean;
  /** What the code asks for, when that is not what is due now. */
  amountMismatch?: number;
}

/** The code that a bill has already; `error` is the refusal of a second one. */
export async function recoverLiveQrisCharge(
  orderId: string,
  due: number,
  error?: unknown,
): Promise<LiveChargeRecovery | null> {
  const named = error instanceof ApiError && String(error.body?.payment_id ?? '');
  const saved = loadQrisCharge(orderId);
  if (saved?.payment_id && (!named || named === saved.payment_id)) {
    return { charge: codeOf(saved), settled: false, ...mismatch(saved.amount, due) };
  }
  const live = await fetchOrderLiveCharge(orderId).catch(() => null);
  const paymentId = live?.payment_id || named;
  if (!paymentId) return null;
  const charge = { ...codeOf(live ?? {}), payment_id: paymentId };
  if (live?.status === 'settled') return { charge, settled: true };
  return { charge, settled: false, ...mismatch(live?.amount, due) };
}

const mismatch = (amount: number | undefined, due: number) =>
  typeof amount === 'number' && amount !== due ? { amountMismatch: amount } : {};

const codeOf = (known: Partial<QrisCharge>): QrisCharge => ({
  payment_id: known.payment_id ?? '',
  charge_id: known.charge_id ?? '',
  qr_string: known.qr_string ?? '',
  ...(known.qr_image_url && { qr_image_url: known.qr_image_url }),
  ...(known.expires_at && { expires_at: known.expires_at }),
});
