import { openDayAt } from '../../schedule/openDay.ts';
import { type DayBooking, type DayLine, type DayRecord, liveLinesOf, unpaidLinesOf } from './types.ts';

/** Somebody who came by appointment and hasn't paid, with one of those who serve them. */
export interface SeatedVisit<Booking> {
  booking: Booking;
  staffId: string;
  /** Theirs alone. */
  lines: readonly DayLine[];
  sinceMs: number;
  untilMs: number;
}

/** Who sits there today. Whoever came late is done so much later; who had to wait begins at their hour. */
export function seatedVisits<Booking extends DayBooking & { arrived_at: string | null }>(
  day: DayRecord<Booking>,
  nowMs: number,
  /** Also who had paid before they were served, until they are done. */
  { withPaid = false } = {},
): SeatedVisit<Booking>[] {
  const today = openDayAt(day, nowMs);
  const here = day.bookings.filter(
    ({ status, starts_at, paid_first }) =>
      (status === 'arrived' || (withPaid && status === 'done' && paid_first)) &&
      openDayAt(day, Date.parse(starts_at)) === today,
  );
  const visits = here.flatMap((booking) => {
    const { arrived_at, starts_at } = booking;
    const late = arrived_at ? Math.max(0, Date.parse(arrived_at) - Date.parse(starts_at)) : 0;
    const unpaid = unpaidLinesOf(booking);
    const isServed = (line: DayLine) => unpaid.includes(line) || late + Date.parse(line.ends_at) > nowMs;
    const all = withPaid ? liveLinesOf(booking).filter(isServed) : unpaid;
    // A ticket stands at the chair of whoever serves them; who helps has no time for others either.
    const peopleOf = ({ staff_id, assistant_staff_id }: DayLine) =>
      [staff_id, withPaid && assistant_staff_id].filter((id) => typeof id === 'string');
    return [...new Set(all.flatMap(peopleOf))].map((staffId) => {
      const lines = all.filter((line) => peopleOf(line).includes(staffId));
      return {
        booking,
        staffId,
        lines,
        sinceMs: late + Math.min(...lines.map(({ starts_at }) => Date.parse(starts_at))),
        untilMs: late + Math.max(...lines.map(({ ends_at }) => Date.parse(ends_at))),
      };
    });
  });
  return visits.filter(({ booking, untilMs }) => booking.status === 'arrived' || untilMs > nowMs);
}
