import { openDayAt } from '../../schedule/openDay.ts';
import { type BookingDayWindow, localMidnight, MINUTE_MS, serviceBookingDayWindow } from '../dayWindow.ts';
import { type BusyRange, type SlotService, slotSearch } from '../slots.ts';
import { busyRangesOf, searchOf } from './slotsFromDay.ts';
import { type DayRecord, holdsTime, liveLinesOf, shownName } from './types.ts';

/** One service that a guest would like. */
export interface PlannedService {
  localId: string;
  durationMin: number;
  bufferMin: number;
  /** Null: whoever is free. */
  staffId: string | null;
  /** Who helps. */
  assistantId?: string | null;
}

export interface PlannedVisit {
  date: string;
  guests: readonly { lines: readonly PlannedService[] }[];
}

export interface PlanOptions {
  stepMin: number;
  nowMs: number;
  earliestMs: number | null;
  /** Who comes to work although they have the day off. */
  forceWorking: ReadonlySet<string>;
  /** A booking that is being moved doesn't stand in its own way. */
  exceptBookingId?: string;
}

export interface PlannedLine {
  localId: string;
  guestNo: number;
  staffId: string | null;
  assistantId?: string | null;
  startsMs: number;
  endsMs: number;
  blockMs: number;
}

export interface BookingPlan {
  atMin: number;
  lines: readonly PlannedLine[];
}

const asServices = (lines: readonly PlannedService[]): SlotService[] =>
  lines.map(({ durationMin, bufferMin, staffId, assistantId = null }) => ({
    duration_min: durationMin,
    buffer_min: bufferMin,
    staff_id: staffId,
    assistant_staff_id: assistantId,
  }));

/** Prepared once for a day: dozens of starts are tried while somebody waits on the phone. */
function planner(day: DayRecord, visit: PlannedVisit, options: PlanOptions) {
  const { date } = visit;
  const { forceWorking, nowMs } = options;
  const atWork = {
    ...day,
    staff: day.staff.map((person) =>
      forceWorking.has(person.id) ? { ...person, working: { ...person.working, [date]: true } } : person,
    ),
  };
  const busy = busyRangesOf(day, nowMs, options.exceptBookingId);
  // Who wants somebody in particular chooses first.
  const guests = visit.guests
    .map(({ lines }, index) => ({
      lines,
      no: index + 1,
      open: lines.filter(({ staffId }) => staffId === null).length,
    }))
    .filter(({ lines }) => lines.length > 0)
    .sort((a, b) => a.open - b.open)
    .map((guest) => {
      const query = { ...options, date, services: asServices(guest.lines) };
      const searchWith = (holds: readonly BusyRange[]) =>
        slotSearch(searchOf(atWork, query, holds.length > 0 ? [...busy, ...holds] : busy));
      return { ...guest, searchWith, alone: searchWith([]) };
    });
  const [first] = guests;
  const offered = new Set(first?.alone.starts);

  const at = (minute: number): BookingPlan | null => {
    if (!first || !offered.has(minute)) return null;
    const holds: BusyRange[] = [];
    const lines: PlannedLine[] = [];
    for (const [place, guest] of guests.entries()) {
      const own = guest.alone.starts.includes(minute) ? guest.alone.at(minute) : null;
      if (!own) return null;
      const slot = holds.length > 0 ? firstFrom(guest.searchWith(holds), minute) : own;
      // They come together: nobody waits for hours after the others are done.
      const othersDone = holds.length > 0 ? Math.max(...holds.map((hold) => hold.until_ms)) : Infinity;
      if (!slot || slot.lines[0]!.starts_ms >= othersDone + options.stepMin * MINUTE_MS) return null;
      slot.lines.forEach((line, index) => {
        lines.push({
          localId: guest.lines[index]!.localId,
          guestNo: guest.no,
          staffId: line.staff_id,
          ...(line.assistant_staff_id && { assistantId: line.assistant_staff_id }),
          startsMs: line.starts_ms,
          endsMs: line.ends_ms,
          blockMs: line.block_until_ms,
        });
        for (const staff_id of [line.staff_id, line.assistant_staff_id]) {
          if (!staff_id) continue;
          holds.push({
            staff_id,
            booking_id: `draft-guest-${place}`,
            from_ms: line.starts_ms,
            until_ms: line.block_until_ms,
          });
        }
      });
    }
    return { atMin: minute, lines: lines.sort((a, b) => a.guestNo - b.guestNo) };
  };
  return { starts: [...offered], at };
}

function firstFrom({ starts, at }: ReturnType<typeof slotSearch>, minute: number) {
  for (const start of starts) {
    const slot = start >= minute ? at(start) : null;
    if (slot) return slot;
  }
  return null;
}

/** Every start of the day at which all guests can be served, the earliest first. */
export function planStarts(day: DayRecord, visit: PlannedVisit, options: PlanOptions): BookingPlan[] {
  const { starts, at } = planner(day, visit, options);
  return starts.flatMap((minute) => at(minute) ?? []);
}

export const planAt = (
  day: DayRecord,
  visit: PlannedVisit,
  minute: number,
  options: PlanOptions,
): BookingPlan | null => planner(day, visit, options).at(minute);

export function nextFreeAfter(
  day: DayRecord,
  visit: PlannedVisit,
  minute: number,
  options: PlanOptions,
): BookingPlan | null {
  const { starts, at } = planner(day, visit, options);
  for (const start of starts) {
    const plan = start > minute ? at(start) : null;
    if (plan) return plan;
  }
  return null;
}

/**
 * For whoever comes outside of the hours, whatever else is booked. Guests come at the same time, so each has somebody of
 * their own while there are enough, at best somebody who is free then; the others are assigned later.
 */
export function planIgnoringHours(
  day: DayRecord,
  visit: PlannedVisit,
  minute: number,
  nowMs: number,
): BookingPlan {
  const { date, guests } = visit;
  const start = localMidnight(date, day.utc_offset_min) + minute * MINUTE_MS;
  const loadOf = (id: string) =>
    day.bookings.filter(({ lines }) => lines.some(({ staff_id }) => staff_id === id)).length;
  const asked = new Set(guests.flatMap(({ lines }) => lines.map(({ staffId }) => staffId)));
  const free = day.staff
    .filter(({ id, working, serves }) => working[date] === true && serves !== false && !asked.has(id))
    .map(({ id }) => ({ id, load: loadOf(id) }))
    .sort((a, b) => a.load - b.load)
    .map(({ id }) => id);
  const busy = busyRangesOf(day, nowMs);
  const lines = guests.flatMap((guest, index) => {
    const needsSomebody = guest.lines.some(({ staffId }) => staffId === null);
    const minutes = guest.lines.reduce((sum, { durationMin, bufferMin }) => sum + durationMin + bufferMin, 0);
    const untilMs = start + minutes * MINUTE_MS;
    const at = free.findIndex(
      (id) => !busy.some((one) => one.staff_id === id && one.from_ms < untilMs && one.until_ms > start),
    );
    const own = needsSomebody ? (free.splice(Math.max(0, at), 1)[0] ?? null) : null;
    let from = start;
    return guest.lines.map((line): PlannedLine => {
      const endsMs = from + line.durationMin * MINUTE_MS;
      const blockMs = endsMs + line.bufferMin * MINUTE_MS;
      const planned = {
        localId: line.localId,
        guestNo: index + 1,
        staffId: line.staffId ?? own,
        startsMs: from,
        endsMs,
        blockMs,
      };
      from = blockMs;
      return planned;
    });
  });
  return { atMin: minute, lines };
}

/** Whom the customer asks for although they have the day off. */
export function offStaffIn(day: DayRecord, { date, guests }: PlannedVisit): string[] {
  const asked = guests.flatMap(({ lines }) => lines.flatMap(({ staffId }) => staffId ?? []));
  return [...new Set(asked)].filter((id) => day.staff.find((each) => each.id === id)?.working[date] !== true);
}

/** How long the guests stay. The last clean-up is no matter of theirs. */
export const stayOf = ({ guests }: Pick<PlannedVisit, 'guests'>): number =>
  Math.max(
    0,
    ...guests.map(
      ({ lines }) =>
        lines.reduce((sum, { durationMin, bufferMin }) => sum + durationMin + bufferMin, 0) -
        (lines.at(-1)?.bufferMin ?? 0),
    ),
  );

/** Null for a visit within the outlet's hours. */
export function outsideHoursOf(
  day: DayRecord,
  visit: PlannedVisit,
  startMin: number | null,
): { window: BookingDayWindow | null; startMin: number; endMin: number } | null {
  if (startMin === null) return null;
  const endMin = startMin + stayOf(visit);
  const window = serviceBookingDayWindow(visit.date, day.hours.days, day.hours.fallback);
  return window && startMin >= window.open && endMin <= window.close ? null : { window, startMin, endMin };
}

/** Before it an hour belongs to the evening before. */
const MORNING_MIN = 240;

/** The half hours of a day at which the outlet would have to open, or stay open, for a visit. */
export function startsOutside(day: DayRecord, visit: PlannedVisit, nowMs: number): number[] {
  const midnight = localMidnight(visit.date, day.utc_offset_min);
  const from = Math.max(day.day_end_min ?? 0, MORNING_MIN);
  return Array.from({ length: 48 }, (_, at) => at * 30).filter(
    (minute) =>
      minute >= from && midnight + minute * MINUTE_MS > nowMs && outsideHoursOf(day, visit, minute) !== null,
  );
}

/** Who has the hours that aren't offered, by the person whom the customer wants. */
export interface TakenTime {
  staffName: string;
  /** Empty for a class or a customer without an appointment. */
  contact: string;
  fromMs: number;
  untilMs: number;
}

export function takenTimes(day: DayRecord, visit: PlannedVisit): TakenTime[] {
  const asked = new Set(visit.guests.flatMap(({ lines }) => lines.map(({ staffId }) => staffId)));
  const isThatDay = ({ starts_at }: { starts_at: string }) =>
    openDayAt(day, Date.parse(starts_at)) === visit.date;
  const names = new Map(day.staff.map((person) => [person.id, shownName(person)]));
  return day.bookings
    .filter((booking) => holdsTime(booking) && !booking.conflicted)
    .flatMap((booking) =>
      liveLinesOf(booking)
        .filter((line) => isThatDay(line) && line.staff_id !== null && asked.has(line.staff_id))
        .map((line) => ({
          staffName: names.get(line.staff_id!) ?? '',
          contact: booking.contact_name,
          fromMs: Date.parse(line.starts_at),
          untilMs: Date.parse(line.block_until),
        })),
    )
    .sort((a, b) => a.fromMs - b.fromMs);
}
