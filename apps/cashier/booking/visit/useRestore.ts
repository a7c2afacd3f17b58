import type { ServiceBooking } from '@meradin/wire/booking/bookings';
import { restoreBookingOnline } from '../../api/booking/bookings';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { fmtIDR } from '../../kit/format/money';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useToast } from '../../kit/toast/useToast';
import { translateBookingError } from '../bookingError';

type Returning = Pick<ServiceBooking, 'id' | 'contact_name'> & Partial<Pick<ServiceBooking, 'dp_outcome'>>;

/** Whoever is expected again has their money here, or pays the full price. */
export function saidOfReturn(
  t: Translate,
  { contact_name: name, dp_outcome }: Returning,
  after: Pick<ServiceBooking, 'dp_paid'>,
): string {
  if (after.dp_paid > 0) return t('booking.attention.restoredPaid', { name, amount: fmtIDR(after.dp_paid) });
  return t(dp_outcome ? 'booking.attention.restoredFull' : 'booking.attention.restored', { name });
}

/** Brings back a visit that was called off, and says whether its hour was still free. */
export function useRestore(): (visit: Returning) => Promise<void> {
  const t = useT();
  const toast = useToast();
  return useOneAtATime(async (visit) => {
    try {
      const after = await restoreBookingOnline(visit.id);
      toast.show(saidOfReturn(t, visit, after), { tone: 'success', wrap: true });
    } catch (error) {
      toast.show(translateBookingError(error, t), { tone: 'danger', wrap: true });
    }
  });
}
