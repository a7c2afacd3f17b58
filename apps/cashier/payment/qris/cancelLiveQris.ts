import { apiErrorCodeOf, errorStatus } from '../../api/http/errors';
import { confirmOffline } from '../../api/online/onlineStatus';
import { cancelMidtransQRIS } from '../../api/payment/qris';

export type CancelOutcome = { kind: 'cancelled' } | { kind: 'settled' } | { kind: 'kept'; error: unknown };

/** "kept": the guest may still pay the code, so nothing else may be taken for it. */
export async function cancelLiveQris(paymentId: string): Promise<CancelOutcome> {
  try {
    await cancelMidtransQRIS(paymentId);
    return { kind: 'cancelled' };
  } catch (error) {
    const code = apiErrorCodeOf(error);
    if (code === 'payment_already_settled') return { kind: 'settled' };
    const isGone = code === 'payment_not_found' || code === 'midtrans_disabled';
    // Without a connection the bill is paid in another way; the server then ends the code itself.
    const isOutOfReach = async () => errorStatus(error) === null && (await confirmOffline());
    return isGone || (await isOutOfReach()) ? { kind: 'cancelled' } : { kind: 'kept', error };
  }
}
