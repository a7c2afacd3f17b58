/*
 * Works out how bookings can move: to another start, to other staff, or by dragging a block. For a
 * new start, freeSlots plans the booking afresh and movedTo turns the chosen slot into line
 * changes; the two match lines by position, so they need the same booking. For a handover at
 * unchanged hours, freeFor judges one booking, fittingFor several together, and handedOver writes
 * the lines. dropTarget only turns pixels into a column and a minute. None of them changes the day
 * it is given.
 */
import { MINUTE_MS } from '../dayWindow.ts';
import type { BookingSlot, BookingSlotLine } from '../slots.ts';
import { planStarts } from './plan.ts';
import { type DayBooking, type DayLine, type DayRecord, holdsTime, liveLinesOf } from './types.ts';

const minutes = (from: string, until: string) =>
  Math.round((Date.parse(until) - Date.parse(from)) / MINUTE_MS);

/**
 * By sort where there is one, otherwise by start. freeSlots and movedTo both rely on this order to
 * pair lines with slots.
 */
const sorted = <Line extends DayLine & { sort?: number }>(booking: { lines: readonly Line[] }): Line[] =>
  liveLinesOf(booking).sort(
    (a, b) => (a.sort ?? 0) - (b.sort ?? 0) || Date.parse(a.starts_at) - Date.parse(b.starts_at),
  );

/** With whom: one person for all of it, or others than now for some lines. Whoever isn't named stays, unless they left. */
export interface MoveStaff {
  /**
   * Null asks for whoever is free; leaving it out keeps each line's own person.
   */
  staffId?: string | null | undefined;
  byLine?: Readonly<Record<string, string | null>> | undefined;
}

/** Null: whoever is free. */
export function staffFor(day: DayRecord, line: DayLine, { staffId, byLine }: MoveStaff): string | null {
  // A line named in byLine goes first, even with null, so the check has to be for undefined and
  // not for any empty value.
  const wanted = byLine?.[line.id];
  if (wanted !== undefined) return wanted;
  if (staffId !== undefined) return staffId;
  // Only somebody marked as having left is let go; a person missing from the staff list stays on
  // the line.
  const hasLeft = day.staff.find(({ id }) => id === line.staff_id)?.has_left === true;
  return hasLeft ? null : line.staff_id;
}

/** The starts at which a booking fits, planned as a new one is: guests who come together are served side by side. */
export function freeSlots(
  day: DayRecord,
  booking: DayBooking,
  query: { date: string; stepMin: number; nowMs: number } & MoveStaff,
): BookingSlot[] {
  const { date, stepMin, nowMs } = query;
  const lines = sorted(booking);
  const guests = [...new Set(lines.map(({ guest_no }) => guest_no))].sort((a, b) => a - b);
  const hasLeft = (id: string | null) => day.staff.find((each) => each.id === id)?.has_left === true;
  // The booking as a wish for the planner, one entry per guest with that guest's lines in order.
  // The line id goes along as localId, to find each line again in the plan.
  const visit = {
    date,
    guests: guests.map((no) => ({
      lines: lines
        .filter(({ guest_no }) => guest_no === no)
        .map((line) => ({
          localId: line.id,
          durationMin: minutes(line.starts_at, line.ends_at),
          bufferMin: Math.max(0, minutes(line.ends_at, line.block_until)),
          staffId: staffFor(day, line, query),
          assistantId: hasLeft(line.assistant_staff_id) ? null : line.assistant_staff_id,
        })),
    })),
  };
  // No start before now. The booking itself is left out of what is taken, or its present hours
  // would stand in the way of a small shift.
  const options = { stepMin, nowMs, earliestMs: nowMs, forceWorking: new Set<string>() };
  return planStarts(day, visit, { ...options, exceptBookingId: booking.id }).map((plan) => {
    const planned = new Map(plan.lines.map((line) => [line.localId, line]));
    // Back into the order of the booking's lines, whatever order the plan has them in.
    const own = lines.map(({ id }): BookingSlotLine => {
      const line = planned.get(id)!;
      return {
        staff_id: line.staffId!,
        assistant_staff_id: line.assistantId ?? null,
        starts_ms: line.startsMs,
        ends_ms: line.endsMs,
        block_until_ms: line.blockMs,
      };
    });
    return { at_min: plan.atMin, staff: own.map(({ staff_id }) => staff_id), lines: own };
  });
}

/**
 * One line's new start and staff, named by the line's id.
 */
export interface MovedLine {
  id: string;
  starts_at: string;
  staff_id: string | null;
  /**
   * Left out where there was no helper before and there is none now. Null says that the helper is
   * dropped.
   */
  assistant_staff_id?: string | null;
}

export const movedTo = (booking: DayBooking, slot: BookingSlot): MovedLine[] =>
  sorted(booking).map(({ id, assistant_staff_id: before }, at) => {
    // By position: the slot must come from freeSlots for this same booking, or lines would get
    // each other's times.
    const { starts_ms, staff_id, assistant_staff_id } = slot.lines[at]!;
    return {
      id,
      starts_at: new Date(starts_ms).toISOString(),
      staff_id,
      ...((assistant_staff_id || before) && { assistant_staff_id }),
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
  // Someone unknown, or not marked as working on that date, can't take over anything.
  if (day.staff.find(({ id }) => id === to)?.working[date] !== true) return false;
  // Everything that holds the other person: bookings they serve or help in, their own lines in
  // this booking, customers at a till, and classes. Their lines here count because both would then
  // be served by one person.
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
  // Touching is allowed: a stretch may begin when the line's block_until is reached, or end just
  // as the line starts. If the first person has no line here, nothing is compared and the answer
  // is yes.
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
  // The day as it would be after the bookings accepted so far.
  let then = day;
  return bookings.filter((booking) => {
    if (!freeFor(then, booking, move)) return false;
    // Accepted bookings are written back with the new person, so the next one is checked against
    // them. Of two at 10:00 only the first in the list fits; the order given decides who gets the
    // hour.
    const lines = booking.lines.map((line) => (line.staff_id === from ? { ...line, staff_id: to } : line));
    const others = then.bookings.filter(({ id }) => id !== booking.id);
    then = { ...then, bookings: [...others, { ...booking, lines }] };
    return true;
  });
}

/**
 * Gives back every live line with its hours and helper as they were, also those that stay with
 * their person.
 */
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
  /**
   * In minutes on the same scale as the window, as is the atMin given back.
   */
  startMin: number;
  dy: number;
  pxPerMin: number;
  window: { fromMin: number; toMin: number };
  durationMin: number;
}): { staffId: string; atMin: number } | null {
  const { fromColumn, startMin, window, durationMin } = move;
  // Rounded, so more than half a column's width is needed to reach the next one. The lower limit
  // of 1 avoids dividing by a width of 0.
  const column = fromColumn + Math.round(move.dx / Math.max(1, move.columnWidth));
  const staffId = move.staffIds[column];
  // Dragged past the first or last column there is no staff member at that index.
  if (staffId === undefined) return null;
  const step = Math.max(1, move.stepMin);
  // Steps count from the old start, not from the full hour. With a start at 600, 50 pixels at 2
  // per minute are 25 minutes; in steps of 15 that rounds to 2 steps, so 630.
  const atMin = startMin + Math.round(move.dy / move.pxPerMin / step) * step;
  // The whole block has to fit, not only its start.
  if (atMin < window.fromMin || atMin + durationMin > window.toMin) return null;
  return column === fromColumn && atMin === startMin ? null : { staffId, atMin };
}
