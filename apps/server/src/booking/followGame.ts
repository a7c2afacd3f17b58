import { tablesOf } from '@meradin/domain/booking/holds';
import { promisedUntil } from '@meradin/domain/booking/promised';
import type { Telling } from '../core/call.ts';
import type { Db } from '../core/store/store.ts';
import type { RentalSessionRow } from '../rental/rows.ts';
import { type ReservationRow, reservations } from './rows.ts';
import { unitHold } from './unitHold.ts';

/** Whoever had booked keeps the unit on which they play, and none once they have stopped. */
export function followGame({ db, publish }: Telling, game: RentalSessionRow, at: number): void {
  const { id: arrived_session_id, table_id, status } = game;
  // What becomes of a booking whose game never was, says whoever takes it back.
  if (status === 'voided') return;
  // Guests who had booked two units may play on at one of them.
  for (const booking of db.list(reservations, { arrived_session_id, status: ['seated', 'completed'] })) {
    db.update(
      reservations,
      booking.id,
      status === 'stopped'
        ? { status: 'completed' }
        : { status: 'seated', seated_table_id: table_id, ...hoursOn(db, booking, table_id, at) },
    );
    publish(booking.outlet_id, { kind: 'tables_changed' });
  }
}

type Hours = Pick<ReservationRow, 'ends_at' | 'block_until'>;

/** All that they have booked. */
export function bookedHours(db: Db, booking: ReservationRow): Hours {
  const { duration_minutes: minutes, rental_package_id: packageId } = booking;
  const { ends_at, block_until } = unitHold(db, booking, { minutes, packageId, before: booking });
  return { ends_at, block_until };
}

/** Who was promised the unit before they came there keeps it, also to come a little later. */
function hoursOn(db: Db, booking: ReservationRow, table_id: string, at: number): Hours {
  const hours = bookedHours(db, booking);
  const { id, outlet_id, reserved_for } = booking;
  const since = new Date(at * 1000).toISOString();
  const until = promisedUntil({ reserved_for, ...hours });
  const next = db
    .list(reservations, { outlet_id, status: ['booked', 'seated'] }, { order: 'reserved_for' })
    .find(
      (other) =>
        other.id !== id &&
        other.reserved_for > since &&
        other.reserved_for < until &&
        tablesOf(other).includes(table_id),
    );
  return next ? { ends_at: next.reserved_for, block_until: null } : hours;
}
