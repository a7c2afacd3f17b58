import { DEFAULT_OUTLET_OFFSET_MIN } from '../schedule/outletOffset.ts';
import { clockMinutes } from '../text/clockMinutes.ts';

export interface SellingTimes {
  archived_at?: string | null;
  /** Sold out until then. */
  temp_out_until?: string | null;
  /** Monday first, each day in two-hour slots from 07:00 to 23:00. */
  availability_schedule?: readonly (readonly boolean[])[] | null;
  /** By the clock of the device; 0 is Sunday. */
  availability_windows?: readonly { day_of_week: number; starts_at: string; ends_at: string }[] | null;
  availability_periods?: readonly { starts_at: string; ends_at: string }[] | null;
}

export interface AvailabilityOptions {
  /** Sold-out items stay on the grid, marked. */
  ignoreTempOut?: boolean;
  /** How far the outlet is ahead of UTC. */
  utcOffsetMin?: number;
}

const FIRST_HOUR = 7;
const LAST_HOUR = 23;

export const isTempOutActive = (until: string | null | undefined, now = new Date()): boolean =>
  Boolean(until) && Date.parse(until as string) > now.getTime();

/** Whether an item may be sold at that moment. */
export function isAvailableNow(
  item: SellingTimes,
  now = new Date(),
  { ignoreTempOut, utcOffsetMin }: AvailabilityOptions = {},
): boolean {
  if (item.archived_at) return false;
  if (!ignoreTempOut && isTempOutActive(item.temp_out_until, now)) return false;
  if (!isInPeriod(item.availability_periods ?? [], now)) return false;
  if (item.availability_schedule && !isScheduled(item.availability_schedule, now, utcOffsetMin)) return false;
  return !item.availability_windows?.length || isInWindow(item.availability_windows, now);
}

/** Also when all of them are past. What nobody can read is none. */
function isInPeriod(periods: NonNullable<SellingTimes['availability_periods']>, now: Date): boolean {
  const readable = periods
    .map(({ starts_at, ends_at }) => [Date.parse(starts_at), Date.parse(ends_at)] as const)
    .filter(([start, end]) => start < end);
  const at = now.getTime();
  return readable.length === 0 || readable.some(([start, end]) => start <= at && at < end);
}

function isScheduled(
  schedule: readonly (readonly boolean[])[],
  now: Date,
  utcOffsetMin = DEFAULT_OUTLET_OFFSET_MIN,
): boolean {
  const local = new Date(now.getTime() + utcOffsetMin * 60_000);
  const hour = local.getUTCHours();
  if (hour < FIRST_HOUR || hour >= LAST_HOUR) return false;
  return schedule[(local.getUTCDay() + 6) % 7]?.[Math.floor((hour - FIRST_HOUR) / 2)] === true;
}

function isInWindow(windows: NonNullable<SellingTimes['availability_windows']>, now: Date): boolean {
  const minute = now.getHours() * 60 + now.getMinutes();
  return windows.some(({ day_of_week, starts_at, ends_at }) => {
    const [start, end] = [clockMinutes(starts_at.trim()), clockMinutes(ends_at.trim())];
    if (day_of_week !== now.getDay() || start === null || end === null) return false;
    // Past midnight it covers the early hours of the same weekday.
    return end < start ? minute >= start || minute < end : minute >= start && minute < end;
  });
}
