/*
 * Puts an open question about a rental into one translated sentence: the owner reads that somebody
 * asks them, everybody else that the owner's answer is awaited.
 */
import type { RentalApproval } from '@meradin/wire/rental/rentalCorrections';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import type { useT } from '../../i18n/I18nProvider';
import { fmtWall } from '../../kit/format/clock';

/** Who waits for the owner's word, about what, and until when. */
export function questionText(
  question: RentalApproval,
  { t, locale, isOwner }: { t: ReturnType<typeof useT>; locale: string; isOwner: boolean },
): string {
  const { kind, outlet_id, requested_by_name: name, expires_at } = question;
  // The expiry comes in seconds and is formatted from milliseconds, at the outlet's own UTC
  // offset.
  const time = fmtWall(expires_at * 1000, outletUtcOffsetMin(outlet_id), locale);
  return t(isOwner ? 'rental.owner.asksYouTpl' : 'rental.owner.waitingTpl', {
    name,
    time,
    what: t(`rental.owner.${kind}`),
  });
}
