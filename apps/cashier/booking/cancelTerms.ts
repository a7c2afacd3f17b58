import {
  bookingRefund,
  cancelRuleOf,
  noShowRuleOf,
  type ReservationCancelRule,
  type ReservationNoShowRule,
} from '@meradin/domain/booking/reservation';
import { clockNow } from '../api/http/serverClock';
import { peekCachedRentalConfig } from '../api/rental/rentalConfig';
import type { Translate } from '../i18n/translate';

const settingsOf = (outletId: string) =>
  peekCachedRentalConfig()?.outlets.find(({ id }) => id === outletId)?.settings;

/** What the outlet has settled for guests who have paid ahead and cancel; null where somebody decides each time. */
export const cancelTermsOf = (outletId: string): ReservationCancelRule | null =>
  cancelRuleOf(settingsOf(outletId));

/** The same for guests who don't come. */
export const noShowTermsOf = (outletId: string): ReservationNoShowRule => noShowRuleOf(settingsOf(outletId));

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
