import type { QrisCharge } from '@meradin/wire/payment/qris';
import { ApiError } from '../../api/http/apiError';
import { hasEnded } from '../../api/http/serverClock';
import { fetchOrderLiveCharge } from '../../api/payment/qris';
import { loadQrisCharge, type QrisChargeFile } from './savedCharge';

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
  if (saved?.payment_id && !isOver(saved) && isSame) {
    return recovered(codeOf(saved), saved.awaitingClose, saved.amount, due);
  }
  const live = await fetchOrderLiveCharge(orderId).catch(() => null);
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
