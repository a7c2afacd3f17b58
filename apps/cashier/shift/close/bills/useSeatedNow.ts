import { seatedVisits } from '@meradin/domain/booking/day/seated';
import { useMemo, useSyncExternalStore } from 'react';
import {
  applyBookingOverlay,
  pendingBookingWrites,
  type ShownBooking,
} from '../../../api/booking/bookingOverlay';
import { peekBookings, subscribeBookings } from '../../../api/booking/bookings';
import { clockNow } from '../../../api/http/serverClock';
import { outletDayAt } from '../../../api/outlet/outlets';
import { serviceFacts } from '../../../catalog/serviceFacts';

/** Who came by appointment and hasn't paid. */
export function useSeatedNow(outletId: string): readonly ShownBooking[] {
  const read = () => peekBookings(outletId, outletDayAt(outletId, clockNow()));
  const day = useSyncExternalStore(subscribeBookings, read);
  return useMemo(() => {
    if (!day) return [];
    const now = applyBookingOverlay(day, pendingBookingWrites(), serviceFacts);
    return [...new Set(seatedVisits(now, clockNow()).map(({ booking }) => booking))];
  }, [day]);
}
