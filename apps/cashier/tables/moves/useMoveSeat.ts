/*
 * Finds the reservation or waitlist party that sits at a table, and moves such a party to another
 * one. The lookups read cached lists and send nothing; the hook's function sends the request that
 * fits the kind of party.
 */
import { seatOf } from '@meradin/domain/booking/holds';
import { followsBill } from '@meradin/domain/booking/seats';
import type { Reservation } from '@meradin/wire/booking/reservations';
import type { WaitlistEntry } from '@meradin/wire/booking/waitlist';
import type { FloorTable } from '@meradin/wire/tables/tables';
import { peekCachedReservations } from '../../api/booking/reservations';
import { seatReservation } from '../../api/booking/seatReservation';
import { peekCachedWaitlist, seatWaitlistGuests } from '../../api/booking/waitlist';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { useToast } from '../../kit/toast/useToast';
import type { BoardTable } from '../board/useTablesBoard';

/** Who had reserved or waited for a table. */
export type SeatedParty = Reservation | WaitlistEntry;

/** Such a party, if it sits at this table. */
export function partyAt(
  { id: tableId, outlet_id }: Pick<FloorTable, 'id' | 'outlet_id'>,
  partyId: string,
): SeatedParty | undefined {
  // A reservation with this id settles the answer: if it sits elsewhere the result is undefined,
  // and the waitlist isn't searched. A list that isn't cached counts as no match.
  const reserved = peekCachedReservations(outlet_id)?.find(({ id }) => id === partyId);
  if (reserved) return followsBill(reserved) && seatOf(reserved) === tableId ? reserved : undefined;
  return peekCachedWaitlist(outlet_id)?.find(
    (entry) => entry.id === partyId && entry.seated_at && entry.seated_table_id === tableId,
  );
}

/** Who sits there, but hasn't ordered yet. */
export const seatedWithoutBill = ({ table, bills, booking }: BoardTable): SeatedParty | undefined =>
  bills.length === 0 && booking?.seated ? partyAt(table, booking.reservationId) : undefined;

/** They go to another table, and what they have paid ahead goes along. Answers whether they sit there now. */
export function useMoveSeat(): (guests: SeatedParty, tableId: string) => Promise<boolean> {
  const t = useT();
  const toast = useToast();
  return async (guests, tableId) => {
    // This field tells a reservation from a waitlist entry, and TypeScript narrows guests by it in
    // the branches below.
    const hasReserved = 'reserved_for' in guests;
    const from = (hasReserved ? seatOf(guests) : guests.seated_table_id) ?? undefined;
    // Already sitting there counts as success, with no request sent.
    if (tableId === from) return true;
    try {
      if (hasReserved) await seatReservation(guests.id, tableId, from);
      else await seatWaitlistGuests(guests, tableId, from);
      return true;
    } catch (error) {
      // A failure is shown here and answered with false, not thrown, so a caller has to look at
      // the result before it goes on.
      toast.show(translateApiError(error, t, 'moveTable.moveFailed'), { tone: 'warn' });
      return false;
    }
  };
}
