import type { RentalBoard } from '@meradin/wire/rental/rentalSessions';
import type { ReservationRow } from '../booking/rows.ts';
import type { Db } from '../core/store/store.ts';
import { rowAt } from '../core/then.ts';
import { rentalPackages } from './configRows.ts';

/** What guests have booked to play, as it was when they chose it. */
export function bookedPackage(
  db: Db,
  {
    rental_package_id: id,
    created_at,
    package_since: since = created_at,
  }: Pick<ReservationRow, 'rental_package_id' | 'created_at' | 'package_since'>,
): RentalBoard['bookings'][number]['package'] {
  const then = id && since ? rowAt(db, rentalPackages, id, since) : undefined;
  const sold = then ?? db.find(rentalPackages, id);
  if (!sold) return null;
  const { archived_at: _archived, ...booked } = sold;
  return booked;
}
