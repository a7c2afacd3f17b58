/*
 * Counts what became of the appointments of a span of days, and how full the hours of each member
 * of staff were. It takes the schedule from dayOf, narrows it to bookings that start within the
 * span, and gives serviceBookingUtilisation the busy times day by day.
 */
import { serviceBookingUtilisation } from '@meradin/domain/booking/utilisation';
import { addDays, daysBetween } from '@meradin/domain/schedule/businessDay';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import type { BookingStatus } from '@meradin/wire/booking/bookings';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Db } from '../core/store/store.ts';
import { dayOf } from './bookingDays.ts';

export interface BookingFigures {
  /** How many there are of each status. */
  visits: Partial<Record<BookingStatus, number>>;
  /** Who served how many, and how much of their hours was taken. */
  people: { staff_id: string; name: string; visits: number; available_min: number; filled_min: number }[];
}

/** What became of the appointments of some days, both ends counted. Work without one doesn't show here. */
export function bookingFigures(db: Db, outlet: Outlet, from: string, to: string): BookingFigures {
  const day = dayOf(db, outlet, from, to);
  const { staff, bookings, hours, utc_offset_min } = day;
  const dates = Array.from({ length: daysBetween(from, to) }, (_, at) => addDays(from, at));
  // dayOf also brings bookings that merely reach into the span. Going by the day of their start,
  // one that runs past the end of a day isn't counted in two neighbouring spans.
  const own = bookings.filter(({ starts_at }) => dates.includes(openDayAt(day, Date.parse(starts_at))));
  // Visits that were cancelled or missed still count by status below, but they fill nobody's
  // hours. Neither does a cancelled line of a visit that took place.
  const served = own
    .filter(({ status }) => !['cancelled', 'no_show'].includes(status))
    .flatMap(({ id, lines }) => lines.map((line) => ({ ...line, bookingId: id })))
    .filter(({ cancelled_at }) => cancelled_at === null);
  const visits: BookingFigures['visits'] = {};
  for (const { status } of own) visits[status] = (visits[status] ?? 0) + 1;
  return {
    visits,
    people: staff.map(({ id, name, working }) => {
      const theirs = served.filter(({ staff_id, assistant_staff_id }) =>
        [staff_id, assistant_staff_id].includes(id),
      );
      const busy = theirs.map(({ starts_at, ends_at }) => ({
        from_ms: Date.parse(starts_at),
        until_ms: Date.parse(ends_at),
      }));
      const days = dates.map((date) =>
        serviceBookingUtilisation({
          date,
          utc_offset_min,
          hours: hours.days,
          fallback: hours.fallback,
          working: working[date] === true,
          busy,
        }),
      );
      // Two lines of one booking with the same person make one visit, hence the set of booking
      // ids.
      return {
        staff_id: id,
        name,
        visits: new Set(theirs.map(({ bookingId }) => bookingId)).size,
        available_min: days.reduce((sum, day) => sum + day.available_min, 0),
        filled_min: days.reduce((sum, day) => sum + day.filled_min, 0),
      };
    }),
  };
}
