import type { BusinessCall } from '../core/call.ts';
import { refuse } from '../core/refusal.ts';
import type { Db } from '../core/store/store.ts';
import { clashWith } from '../service/busy.ts';
import type { WorkTime } from '../service/busyTime.ts';
import { type BookingRow, serviceBookings } from './rows.ts';

type Planned = Pick<BookingRow, 'id' | 'outlet_id' | 'lines'>;

const workOf = ({ lines }: Planned): WorkTime[] =>
  lines
    .filter(({ cancelled_at }) => !cancelled_at)
    .flatMap(({ staff_id, assistant_staff_id, starts_at, ends_at, block_until = ends_at }) =>
      [staff_id, assistant_staff_id].flatMap((id) =>
        id ? { staff_id: id, from: starts_at, until: block_until } : [],
      ),
    );

/** What stands in the way of a visit, if anything does. */
export const clashOf = (db: Db, now: string, booking: Planned): WorkTime | undefined =>
  clashWith(db, workOf(booking), { outletId: booking.outlet_id, now, except: booking.id });

/**
 * Whether its people have promised the time to somebody else. On the spot the guest hears it and takes another hour;
 * out of a queue both were promised it, and a person has to decide.
 */
export function isTaken(
  { db, now, isFromQueue }: Pick<BusinessCall, 'db' | 'now' | 'isFromQueue'>,
  booking: Planned,
): boolean {
  const clash = clashOf(db, now, booking);
  if (clash && !isFromQueue) {
    refuse(409, 'booking_slot_taken', { staff_id: clash.staff_id, until: clash.until });
  }
  return clash !== undefined;
}

/** An hour has become free: whoever was promised it second has it now. */
export function endClashes({ db, now }: Pick<BusinessCall, 'db' | 'now'>, outlet_id: string): void {
  for (const row of db.list(serviceBookings, {
    outlet_id,
    conflicted: true,
    status: ['pending_dp', 'booked'],
  })) {
    if (!clashOf(db, now, row)) db.update(serviceBookings, row.id, { conflicted: false });
  }
}
