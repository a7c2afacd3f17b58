import { apiErrorCodeOf, errorStatus } from '../../api/http/errors';
import { confirmOffline } from '../../api/online/onlineStatus';
import { cancelMidtransQRIS } from '../../api/payment/qris';

export type CancelOutcome =
  /** "isUnheard": nobody has said whether the guest has paid it. */
  { kind: 'cancelled'; isUnheard?: boolean } | { kind: 'settled' } | { kind: 'kept'; error: unknown };

/** "kept": the guest may still pay the code, so nothing else may be taken for it. */
export async function cancelLiveQris(paymentId: string): Promise<CancelOutcome> {
  try {
    await cancelMidtransQRIS(paymentId);
    return { kind: 'cancelled' };
  } catch (error) {
    const code = apiErrorCodeOf(error);
    if (code === 'payment_already_settled') return { kind: 'settled' };
    if (code === 'payment_not_found' || code === 'midtrans_disabled') return { kind: 'cancelled' };
    // The server goes on ending it, and the guest waits no longer.
    if (code === 'gateway_unreachable') return { kind: 'cancelled', isUnheard: true };
    // Without a connection the bill is paid in another way; the server then ends the code itself.
    const isUnheard = errorStatus(error) === null && (await confirmOffline());
    return isUnheard ? { kind: 'cancelled', isUnheard } : { kind: 'kept', error };
  }
}
