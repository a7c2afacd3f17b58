/*
 * Builds bookings and days for the tests out of clock times, with defaults for whatever a test
 * doesn't care about. aBooking makes the lines and aDay puts bookings into a day with two staff
 * members; both take overrides that win over the defaults.
 */
import type { DayBooking, DayLine, DayRecord } from './types.ts';

export const DATE = '2026-10-28';
/** By the clock of an outlet in Jakarta. */
export const at = (clock: string, date = DATE) => new Date(`${date}T${clock}:00+07:00`).toISOString();
/**
 * For the blocks and queries, which reckon in epoch milliseconds.
 */
export const ms = (clock: string, date = DATE) => Date.parse(at(clock, date));

type Line = Partial<DayLine> & { from: string; to: string; buffer?: number };

/**
 * The booking starts with its first line and ends with its last as listed, not with the latest:
 * lines until 11:00 and then 10:30 give 10:30. Fields of a line come after the defaults and
 * replace them, and buffer only moves block_until.
 */
export const aBooking = (id: string, lines: Line[], more: Partial<DayBooking> = {}): DayBooking => ({
  id,
  contact_name: id,
  status: 'booked',
  conflicted: false,
  confirmed_at: null,
  hold_expires_at: null,
  dp_amount: null,
  dp_outcome: null,
  starts_at: at(lines[0]!.from),
  ends_at: at(lines.at(-1)!.to),
  lines: lines.map(({ from, to, buffer = 0, ...line }, index) => ({
    id: `${id}-${index}`,
    item_id: 'cut',
    name: 'Potong',
    price_snapshot_minor: 50_000,
    staff_id: 'andi',
    staff_name: 'Andi',
    assistant_staff_id: null,
    guest_no: 1,
    guest_name: null,
    starts_at: at(from),
    ends_at: at(to),
    cancelled_at: null,
    block_until: new Date(ms(to) + buffer * 60_000).toISOString(),
    ...line,
  })),
  ...more,
});

/** Open from 9 to 21, with Andi and Budi at work. */
export const aDay = (bookings: DayBooking[] = [], more: Partial<DayRecord> = {}): DayRecord => ({
  utc_offset_min: 420,
  hours: { days: [], fallback: { open_min: 540, close_min: 1260 } },
  staff: [
    { id: 'andi', name: 'Andi', color: 0, working: { [DATE]: true } },
    { id: 'budi', name: 'Budi Santoso', nickname: 'Budi', color: 1, working: { [DATE]: true } },
  ],
  bookings,
  busy: [],
  ...more,
});
