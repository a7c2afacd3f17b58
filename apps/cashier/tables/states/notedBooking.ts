import { reservationHold } from '@meradin/domain/booking/holds';
import type { FloorTable } from '@meradin/wire/tables/tables';

/** Whether the reservation that is noted on the table itself keeps it free now: neither days ahead nor long past. */
export function isKeptByNote(
  { id, reserved_at, reserved_for_name }: Pick<FloorTable, 'id' | 'reserved_at' | 'reserved_for_name'>,
  now: number,
): boolean {
  if (!reserved_at) return false;
  const noted = {
    id,
    status: 'booked',
    table_id: id,
    seated_table_id: null,
    reserved_for: reserved_at,
    contact_name: reserved_for_name ?? '',
    party_size: 1,
    customer_id: null,
  };
  return reservationHold(noted, now)?.state === 'held';
}
