import type { QrisCharge } from '@meradin/wire/payment/qris';
import { ApiError } from '../../api/http/apiError';
import { apiErrorCode } from '../../api/http/errors';
import { hasEnded } from '../../api/http/serverClock';
import { fetchOrderLiveCharge } from '../../api/payment/qris';
import { clearQrisCharge, loadQrisCharge, type QrisChargeFile } from './savedCharge';

export interface LiveChargeRecovery {
  charge: QrisCharge;
  /** The guest has paid it already. */
  settled: boolean;
  amount?: number;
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
  const isSame = named ? named === saved?.payment_id : !saved?.isUnheard;
  const known = saved?.payment_id && !isOver(saved) && isSame ? saved : undefined;
  const answer = known && named ? null : await fetchOrderLiveCharge(orderId).catch(apiErrorCode);
  if (known && answer === 'no_live_charge') {
    // Its money is booked, and would pay once more.
    clearQrisCharge(orderId);
    return null;
  }
  const live = typeof answer === 'object' ? answer : null;
  if (known && !live) return recovered(codeOf(known), known.awaitingClose, known.amount, due);
  const paymentId = live?.payment_id || named;
  if (!paymentId) return null;
  const charge = { ...codeOf(live ?? {}), payment_id: paymentId };
  return recovered(charge, live?.status === 'settled', live?.amount, due);
}

const recovered = (
  charge: QrisCharge,
  settled: boolean,
  amount: number | undefined,
  due: number,
): LiveChargeRecovery => ({
  charge,
  settled,
  amount,
  ...(!settled && amount !== undefined && amount !== due && { amountMismatch: amount }),
});

/** Nobody can pay it any more, and nobody has. */
const isOver = ({ awaitingClose, expires_at }: QrisChargeFile) =>
  !awaitingClose && expires_at !== undefined && hasEnded(Date.parse(expires_at));

const codeOf = (known: Partial<QrisCharge>): QrisCharge => ({
  payment_id: known.payment_id ?? '',
  charge_id: known.charge_id ?? '',
  qr_string: known.qr_string ?? '',
  ...(known.qr_image_url && { qr_image_url: known.qr_image_url }),
  ...(known.expires_at && { expires_at: known.expires_at }),
  ...(known.is_trial && { is_trial: true }),
});
