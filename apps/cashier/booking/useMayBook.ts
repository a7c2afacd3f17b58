import { bookingOn } from '@meradin/domain/outlet/serviceFeatures';
import { useTillOutlet } from '../api/outlet/useTillOutlet';
import { useCan } from '../session/permissions/useCan';

/** Whether new visits are written down: where bookings are off, those that were promised only come to their end. */
export function useMayBook(): boolean {
  const mayManage = useCan('booking.manage');
  return bookingOn(useTillOutlet()) && mayManage;
}
