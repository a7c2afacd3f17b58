import type { HoldingReservation } from '@meradin/domain/booking/holds';
import type { WaitlistEntry } from '@meradin/wire/booking/waitlist';
import type { FloorTable } from '@meradin/wire/tables/tables';

/** What is noted on the table itself, as the reservation that it means. */
export function notedBooking(
  table: Pick<FloorTable, 'id' | 'reserved_at' | 'reserved_for_name'>,
): HoldingReservation | null {
  if (!table.reserved_at) return null;
  return {
    id: NOTED,
    status: 'booked',
    table_id: table.id,
    seated_table_id: null,
    reserved_for: table.reserved_at,
    contact_name: table.reserved_for_name?.trim() || '–',
    party_size: 0,
    customer_id: null,
  };
}

/** Guests who have waited for the table sit there like those who had reserved it. */
export function seatedFromWait(entry: WaitlistEntry): HoldingReservation | null {
  const { status, seated_at, seated_table_id } = entry;
  if (status !== 'seated' || !seated_at || !seated_table_id) return null;
  const { id, contact_name, party_size, customer_id } = entry;
  return {
    id,
    status,
    contact_name,
    party_size,
    customer_id,
    seated_table_id,
    table_id: seated_table_id,
    reserved_for: seated_at,
  };
}

/** It has no record of its own: whoever has come is taken off the table. */
export const NOTED = 'noted';
