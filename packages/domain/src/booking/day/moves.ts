import { MINUTE_MS } from '../dayWindow.ts';
import type { BookingSlot, SlotService } from '../slots.ts';
import { slotsFromDay } from './slotsFromDay.ts';
import { type DayBooking, type DayLine, type DayRecord, holdsTime, liveLinesOf } from './types.ts';

const minutes = (from: string, until: string) =>
  Math.round((Date.parse(until) - Date.parse(from)) / MINUTE_MS);

const sorted = <Line extends DayLine & { sort?: number }>(booking: { lines: readonly Line[] }): Line[] =>
  liveLinesOf(booking).sort(
    (a, b) => (a.sort ?? 0) - (b.sort ?? 0) || Date.parse(a.starts_at) - Date.parse(b.starts_at),
  );

/** The booking's services as the search for free hours takes them; with another person for all, or with their own. */
const moveServices = (booking: DayBooking, staffId?: string | null): SlotService[] =>
  sorted(booking).map((line) => ({
    duration_min: minutes(line.starts_at, line.ends_at),
    buffer_min: Math.max(0, minutes(line.ends_at, line.block_until)),
    staff_id: staffId === undefined ? line.staff_id : staffId,
    assistant_staff_id: line.assistant_staff_id,
  }));

export const freeSlots = (
  day: DayRecord,
  booking: DayBooking,
  query: { date: string; staffId?: string | null; stepMin: number; nowMs: number },
): BookingSlot[] =>
  slotsFromDay(day, {
    date: query.date,
    stepMin: query.stepMin,
    nowMs: query.nowMs,
    earliestMs: query.nowMs,
    services: moveServices(booking, query.staffId),
    exceptBookingId: booking.id,
  });

export interface MovedLine {
  id: string;
  starts_at: string;
  staff_id: string | null;
  assistant_staff_id?: string | null;
}

export const movedTo = (booking: DayBooking, slot: BookingSlot): MovedLine[] =>
  sorted(booking).map(({ id }, at) => {
    const { starts_ms, staff_id, assistant_staff_id } = slot.lines[at]!;
    return {
      id,
      starts_at: new Date(starts_ms).toISOString(),
      staff_id,
      ...(assistant_staff_id && { assistant_staff_id }),
    };
  });

/** The bookings that somebody would have to serve on a date. */
export const bookingsOf = <Booking extends DayBooking>(
  day: DayRecord<Booking>,
  staffId: string,
  ids: ReadonlySet<string>,
): Booking[] =>
  day.bookings.filter(
    (booking) =>
      holdsTime(booking) &&
      booking.status !== 'done' &&
      (ids.size === 0 || ids.has(booking.id)) &&
      liveLinesOf(booking).some(({ staff_id }) => staff_id === staffId),
  );

/** Whether somebody else can take over what one person would have done, at the same hours. */
export function freeFor(
  day: DayRecord,
  booking: DayBooking,
  { from, to, date }: { from: string; to: string; date: string },
): boolean {
  if (day.staff.find(({ id }) => id === to)?.working[date] !== true) return false;
  const taken = [
    ...day.bookings
      .filter((other) => other.id !== booking.id && holdsTime(other))
      .flatMap(liveLinesOf)
      .filter(({ staff_id, assistant_staff_id }) => staff_id === to || assistant_staff_id === to)
      .map((line) => [line.starts_at, line.block_until] as const),
    ...liveLinesOf(booking)
      .filter(({ staff_id }) => staff_id === to)
      .map((line) => [line.starts_at, line.block_until] as const),
    ...day.busy.flatMap(({ staff_id, since, est_until }) =>
      staff_id === to && since && est_until ? [[since, est_until] as const] : [],
    ),
    ...(day.class_holds ?? []).flatMap((hold) =>
      hold.staff_id === to ? [[hold.from, hold.until] as const] : [],
    ),
  ].map(([start, end]) => [Date.parse(start), Date.parse(end)] as const);
  return liveLinesOf(booking)
    .filter(({ staff_id }) => staff_id === from)
    .every((line) =>
      taken.every(
        ([start, end]) => start >= Date.parse(line.block_until) || end <= Date.parse(line.starts_at),
      ),
    );
}

/** Those of one person's customers whom another can take over together: two of them may have been promised one hour. */
export function fittingFor<Booking extends DayBooking>(
  day: DayRecord,
  bookings: readonly Booking[],
  move: { from: string; to: string; date: string },
): Booking[] {
  const { from, to } = move;
  let then = day;
  return bookings.filter((booking) => {
    if (!freeFor(then, booking, move)) return false;
    const lines = booking.lines.map((line) => (line.staff_id === from ? { ...line, staff_id: to } : line));
    const others = then.bookings.filter(({ id }) => id !== booking.id);
    then = { ...then, bookings: [...others, { ...booking, lines }] };
    return true;
  });
}

export const handedOver = (booking: DayBooking, from: string, to: string): MovedLine[] =>
  liveLinesOf(booking).map(({ id, starts_at, staff_id, assistant_staff_id }) => ({
    id,
    starts_at,
    assistant_staff_id,
    staff_id: staff_id === from ? to : staff_id,
  }));

/** Where a dragged block would come down; null where it can't, or where it was. */
export function dropTarget(move: {
  fromColumn: number;
  dx: number;
  columnWidth: number;
  staffIds: readonly string[];
  stepMin: number;
  startMin: number;
  dy: number;
  pxPerMin: number;
  window: { fromMin: number; toMin: number };
  durationMin: number;
}): { staffId: string; atMin: number } | null {
  const { fromColumn, startMin, window, durationMin } = move;
  const column = fromColumn + Math.round(move.dx / Math.max(1, move.columnWidth));
  const staffId = move.staffIds[column];
  if (staffId === undefined) return null;
  const step = Math.max(1, move.stepMin);
  const atMin = startMin + Math.round(move.dy / move.pxPerMin / step) * step;
  if (atMin < window.fromMin || atMin + durationMin > window.toMin) return null;
  return column === fromColumn && atMin === startMin ? null : { staffId, atMin };
}
