import { useEffect } from 'react';
import { useReservations } from '../../api/booking/useGuestLists';
import { clockNow } from '../../api/http/serverClock';
import { followReservation } from '../desk';
import { dayOffsetMin } from '../openingHours';
import { daysAhead } from '../outletDays';

/** Two tills have the same guests on the phone: each form shows what the other has saved. */
export function useFollowOthers(reservationId: string | undefined, outletId: string): void {
  const row = useReservations(outletId)?.find(({ id }) => id === reservationId);
  useEffect(() => {
    if (row) followReservation(row, daysAhead(row.reserved_for, clockNow(), dayOffsetMin(outletId)));
  }, [row, outletId]);
}
