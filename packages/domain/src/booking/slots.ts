import {
  type BookingHoursDay,
  type BookingHoursFallback,
  localMidnight,
  MINUTE_MS,
  serviceBookingDayWindow,
} from './dayWindow.ts';

export interface SlotRosterEntry {
  id: string;
  sort: number;
  working: boolean;
}

/** One service of the booking; without a `staff_id` anyone may serve. */
export interface SlotService {
  duration_min: number;
  /** Time the staff member stays taken afterwards. */
  buffer_min: number;
  staff_id: string | null;
  assistant_staff_id: string | null;
}

/** Time a staff member is taken, up to but not including `until_ms`. */
export interface BusyRange {
  staff_id: string;
  booking_id: string;
  /** Set when a class holds the time. */
  class_session_id?: string | null;
  from_ms: number;
  until_ms: number;
}

export interface SlotSearchInput {
  date: string;
  utc_offset_min: number;
  step_min: number;
  hours: readonly BookingHoursDay[];
  fallback: BookingHoursFallback | null;
  earliest_ms: number | null;
  roster: readonly SlotRosterEntry[];
  services: readonly SlotService[];
  busy: readonly BusyRange[];
}

export interface BookingSlotLine {
  staff_id: string;
  assistant_staff_id: string | null;
  starts_ms: number;
  ends_ms: number;
  block_until_ms: number;
}

export interface BookingSlot {
  /** Start in minutes since the date's local midnight. */
  at_min: number;
  staff: string[];
  lines: BookingSlotLine[];
}

/** The start times at which every service of the booking finds its staff free, earliest first. */
export function serviceBookingSlots(input: SlotSearchInput): BookingSlot[] {
  const { starts, at } = slotSearch(input);
  return starts.flatMap((minute) => at(minute) ?? []);
}

/** Looks at single starts of a day, with its people put in order only once. */
export function slotSearch(input: SlotSearchInput): {
  starts: number[];
  at: (minute: number) => BookingSlot | null;
} {
  const { services, step_min: step, earliest_ms: earliest } = input;
  const window = serviceBookingDayWindow(input.date, input.hours, input.fallback);
  if (window === null || services.length === 0 || step <= 0) return { starts: [], at: () => null };

  const midnight = localMidnight(input.date, input.utc_offset_min);
  const team = workingTeam(input.roster, input.busy);
  // The last buffer may run past closing: the customer has left by then.
  const span = services.reduce((sum, service) => sum + service.duration_min + service.buffer_min, 0);
  const lastStart = window.close - span + services.at(-1)!.buffer_min;

  const starts: number[] = [];
  for (let at = window.open; at <= lastStart; at += step) {
    if (earliest === null || midnight + at * MINUTE_MS >= earliest) starts.push(at);
  }
  const at = (minute: number): BookingSlot | null => {
    const lines = assignStaff(services, midnight + minute * MINUTE_MS, team);
    return lines && { at_min: minute, staff: lines.map((line) => line.staff_id), lines };
  };
  return { starts, at };
}

/** Everyone at work that day with the time they are taken, in the order in which they get bookings. */
type Team = ReadonlyMap<string, readonly BusyRange[]>;

function workingTeam(roster: readonly SlotRosterEntry[], busy: readonly BusyRange[]): Team {
  const people = roster
    .filter((entry) => entry.working)
    .map(({ id, sort }) => {
      const taken = busy.filter((range) => range.staff_id === id);
      const bookings = taken.filter((range) => !range.class_session_id).map((range) => range.booking_id);
      return { id, sort, taken, load: new Set(bookings).size };
    });
  people.sort((a, b) => a.load - b.load || a.sort - b.sort || (a.id < b.id ? -1 : 1));
  return new Map(people.map(({ id, taken }) => [id, taken]));
}

/**
 * The services one after the other from `start`, or null when one of them finds nobody. Each begins when the
 * one before has released its staff, so a booking never collides with itself.
 */
function assignStaff(services: readonly SlotService[], start: number, team: Team): BookingSlotLine[] | null {
  const lines: BookingSlotLine[] = [];
  let from = start;
  for (const service of services) {
    const ends = from + service.duration_min * MINUTE_MS;
    const until = ends + service.buffer_min * MINUTE_MS;
    const isFree = (id: string) =>
      team.get(id)?.every((range) => range.until_ms <= from || range.from_ms >= until) ?? false;

    const assistant = service.assistant_staff_id;
    if (assistant !== null && !isFree(assistant)) return null;
    const candidates = service.staff_id === null ? [...team.keys()] : [service.staff_id];
    const staff = candidates.find((id) => id !== assistant && isFree(id));
    if (staff === undefined) return null;

    lines.push({
      staff_id: staff,
      assistant_staff_id: assistant,
      starts_ms: from,
      ends_ms: ends,
      block_until_ms: until,
    });
    from = until;
  }
  return lines;
}
