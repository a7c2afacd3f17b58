import { restoreBookingOnline } from '../../api/booking/bookings';
import { useT } from '../../i18n/I18nProvider';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useToast } from '../../kit/toast/useToast';
import { translateBookingError } from '../bookingError';

/** Brings back a visit that was called off, and says whether its hour was still free. */
export function useRestore(): (visit: { id: string; contact_name: string }) => Promise<void> {
  const t = useT();
  const toast = useToast();
  return useOneAtATime(async ({ id, contact_name: name }) => {
    try {
      await restoreBookingOnline(id);
      toast.show(t('booking.attention.restored', { name }), { tone: 'success' });
    } catch (error) {
      toast.show(translateBookingError(error, t), { tone: 'danger', wrap: true });
    }
  });
}
