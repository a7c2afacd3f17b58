/*
 * Picks from a day the bookings still waited for, and gives each its state, minutes late, services
 * and people in words. Days are compared by openDayAt, not by calendar date. The order is that of
 * starts_at as text, which follows time while all are written in the same form.
 */
import { type BlockState, blockState, lateMinutes } from '@meradin/domain/booking/day/board';
import { isHoldOver, liveLinesOf } from '@meradin/domain/booking/day/types';
import { openDayAt } from '@meradin/domain/schedule/openDay';
import type { ShownBooking, ShownDay } from '../../api/booking/bookingOverlay';

export interface NextBooking {
  booking: ShownBooking;
  state: BlockState;
  lateMin: number;
  services: string;
  people: string;
}

/**
 * The state is worked out first and filtered by this list after, so a state not named here never
 * reaches the card.
 */
const WAITS: readonly BlockState[] = ['booked', 'late', 'pending_dp', 'queued', 'conflicted'];
/**
 * A booking of 10:00 is still listed at 10:59 and gone at 11:00.
 */
const HOUR_MS = 3_600_000;

/** Who is still to come today, whoever should be here already first. After an hour nobody waits for them any more. */
export function nextBookings(day: ShownDay, now: number): NextBooking[] {
  const graceMin = day.settings?.no_show_grace_min ?? 10;
  const today = openDayAt(day, now);
  return day.bookings
    .filter(
      (booking) =>
        openDayAt(day, Date.parse(booking.starts_at)) === today &&
        Date.parse(booking.starts_at) > now - HOUR_MS &&
        !isHoldOver(booking, now),
    )
    .map((booking) => {
      const lines = liveLinesOf(booking);
      // Each name once, without null or empty ones: two lines by Andi give one Andi.
      const all = (names: readonly (string | null)[]) => [...new Set(names.filter(Boolean))];
      return {
        booking,
        // Whoever is late is called first; whose hour it is comes after.
        state:
          blockState({ ...booking, conflicted: false }, now, graceMin) === 'late'
            ? ('late' as const)
            : blockState(booking, now, graceMin),
        lateMin: lateMinutes(booking, now),
        services: all(lines.map(({ name }) => name)).join(' + '),
        people: all(lines.map(({ staff_name }) => staff_name)).join(', '),
      };
    })
    .filter(({ state }) => WAITS.includes(state))
    .sort((a, b) => a.booking.starts_at.localeCompare(b.booking.starts_at));
}
