import {
  type BookingSlot,
  type BusyRange,
  type SlotSearchInput,
  type SlotService,
  slotSearch,
} from '../slots.ts';
import { type DayRecord, holdsTime, isHoldOver, liveLinesOf } from './types.ts';

export interface SlotQuery {
  date: string;
  /** How far apart starts are offered. */
  stepMin: number;
  /** Nothing before this moment. */
  earliestMs: number | null;
  nowMs: number;
  services: readonly SlotService[];
  /** A booking that is being moved doesn't stand in its own way. */
  exceptBookingId?: string;
}

/** When people are taken: by bookings, classes, and customers without an appointment where the outlet wants it so. */
export function busyRangesOf(day: DayRecord, nowMs: number, exceptBookingId?: string): BusyRange[] {
  const classes = (day.class_holds ?? []).map(({ staff_id, session_id, from, until }) => ({
    staff_id,
    booking_id: '',
    class_session_id: session_id,
    from_ms: Date.parse(from),
    until_ms: Date.parse(until),
  }));
  const walkins = (day.settings?.walkin_blocks_calendar ? day.busy : []).flatMap(
    ({ staff_id, since, est_until }) =>
      est_until
        ? {
            staff_id,
            booking_id: '',
            class_session_id: 'walkin',
            from_ms: since ? Date.parse(since) : nowMs,
            until_ms: Date.parse(est_until),
          }
        : [],
  );
  const booked = day.bookings
    .filter((booking) => booking.id !== exceptBookingId && holdsTime(booking) && !booking.conflicted)
    .filter((booking) => !isHoldOver(booking, nowMs))
    .flatMap((booking) =>
      liveLinesOf(booking).flatMap(({ staff_id, assistant_staff_id, starts_at, block_until }) =>
        [staff_id, assistant_staff_id].flatMap((id) =>
          id
            ? {
                staff_id: id,
                booking_id: booking.id,
                from_ms: Date.parse(starts_at),
                until_ms: Date.parse(block_until),
              }
            : [],
        ),
      ),
    );
  return [...classes, ...walkins, ...booked];
}

/** What a search over one of the day's dates starts from. */
export const searchOf = (
  day: DayRecord,
  { date, stepMin, earliestMs, services }: Pick<SlotQuery, 'date' | 'stepMin' | 'earliestMs' | 'services'>,
  busy: readonly BusyRange[],
): SlotSearchInput => ({
  date,
  utc_offset_min: day.utc_offset_min,
  step_min: stepMin,
  earliest_ms: earliestMs,
  hours: day.hours.days,
  fallback: day.hours.fallback,
  services,
  busy,
  roster: day.staff.map(({ id, working, serves }, at) => ({
    id,
    sort: at + 1,
    working: working[date] === true && serves !== false,
  })),
});

/** The starts at which all services find their people free. */
export function slotsFromDay(day: DayRecord, query: SlotQuery): BookingSlot[] {
  const { starts, at } = slotSearch(
    searchOf(day, query, busyRangesOf(day, query.nowMs, query.exceptBookingId)),
  );
  return starts.flatMap((minute) => at(minute) ?? []);
}
