/*
 * Lists what is still ahead for the staff as plain stretches of time per person. Class holds and
 * the live lines of bookings are brought into one shape, and whatever has ended by now is dropped.
 * The result isn't sorted: classes come first, then bookings.
 */
import type { Appointment } from '../../service/queueTimes.ts';
import { type DayRecord, holdsTime, isHoldOver, liveLinesOf } from './types.ts';

/** Whom the people who serve still have to begin with on that day: customers by appointment, and classes. */
export function expectedOn(day: DayRecord, nowMs: number): Appointment[] {
  const classes = (day.class_holds ?? []).map(({ staff_id, from, until, name }) => ({
    staff_id,
    name,
    fromMs: Date.parse(from),
    untilMs: Date.parse(until),
  }));
  // Somebody who helps gets an entry of their own, so a line with two people gives two. Its end is
  // block_until, which keeps them taken through the time blocked afterwards.
  const visits = day.bookings
    .filter((booking) => holdsTime(booking) && booking.status !== 'done' && !isHoldOver(booking, nowMs))
    .flatMap(({ status, contact_name: name, ...booking }) =>
      liveLinesOf(booking)
        // Whoever sits there already is served.
        .filter(({ starts_at }) => status !== 'arrived' || Date.parse(starts_at) > nowMs)
        .flatMap(({ staff_id, assistant_staff_id, starts_at, block_until }) =>
          [staff_id, assistant_staff_id].flatMap((id) =>
            id
              ? {
                  staff_id: id,
                  name,
                  fromMs: Date.parse(starts_at),
                  untilMs: Date.parse(block_until),
                }
              : [],
          ),
        ),
    );
  return [...classes, ...visits].filter(({ untilMs }) => untilMs > nowMs);
}
