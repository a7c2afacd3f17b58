import { seatOf } from '@meradin/domain/booking/holds';
import { followsBill } from '@meradin/domain/booking/seats';
import type { Reservation } from '@meradin/wire/booking/reservations';
import { peekCachedReservations } from '../../api/booking/reservations';
import { seatReservation } from '../../api/booking/seatReservation';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import type { BoardTable } from '../board/useTablesBoard';

/** Who had reserved and sits there, but hasn't ordered yet. */
export const seatedWithoutBill = ({ table, bills, booking }: BoardTable): Reservation | undefined =>
  bills.length === 0 && booking?.seated
    ? peekCachedReservations(table.outlet_id)?.find(
        (row) => row.id === booking.reservationId && followsBill(row) && seatOf(row) === table.id,
      )
    : undefined;

/** They go to another table, and what they have paid ahead goes along. Answers whether they sit there now. */
export function useMoveSeat(): (guests: Reservation, tableId: string) => Promise<boolean> {
  const t = useT();
  const toast = useToast();
  return async (guests, tableId) => {
    const from = seatOf(guests) ?? undefined;
    if (tableId === from) return true;
    try {
      await seatReservation(guests.id, tableId, from);
      return true;
    } catch (error) {
      toast.show(translateApiError(error, t, 'moveTable.moveFailed'), { tone: 'warn' });
      return false;
    }
  };
}
