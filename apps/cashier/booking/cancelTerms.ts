import {
  bookingRefund,
  cancelRuleOf,
  noShowRuleOf,
  type ReservationCancelRule,
  type ReservationNoShowRule,
} from '@meradin/domain/booking/reservation';
import type { Reservation } from '@meradin/wire/booking/reservations';
import { clockNow } from '../api/http/serverClock';
import { peekRentalOutlet } from '../api/rental/rentalConfig';
import type { Translate } from '../i18n/translate';

type Agreed = Reservation['dp_terms'];

/**
 * What the outlet has settled for guests who have paid ahead and cancel; null where somebody decides each time. `agreed`:
 * as it was when they paid.
 */
export const cancelTermsOf = (outletId: string, agreed?: Agreed): ReservationCancelRule | null =>
  cancelRuleOf(agreed ?? peekRentalOutlet(outletId)?.settings);

/** The same for guests who don't come. */
export const noShowTermsOf = (outletId: string, agreed?: Agreed): ReservationNoShowRule =>
  noShowRuleOf(agreed ?? peekRentalOutlet(outletId)?.settings);

/** From when on nobody waits any more for guests who had booked for a time. */
export const missedFrom = (outletId: string, reservedForMs: number): number =>
  reservedForMs + noShowTermsOf(outletId).graceMin * 60_000;

/** "Batal sampai 24 jam sebelumnya: DP kembali. Setelah itu 50%." */
export function cancelRuleSentence(
  { cancelFullHours, cancelPartialPct: percent }: ReservationCancelRule,
  t: Translate,
): string {
  if (!cancelFullHours || percent === 100) return t('reservasi.terms.always');
  return t(percent === 0 ? 'reservasi.terms.forfeit' : 'reservasi.terms.part', {
    h: cancelFullHours,
    p: percent,
  });
}

/** What guests get back who cancel now. The server works it out again. */
export function cancelPreview(
  rule: ReservationCancelRule,
  { paid, reservedFor }: { paid: number; reservedFor: number },
) {
  const cancelledAt = clockNow() / 1000;
  return bookingRefund({ rule, dpAmount: paid, reservedFor: reservedFor / 1000, cancelledAt });
}
