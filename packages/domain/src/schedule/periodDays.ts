import { addDays } from './businessDay.ts';

const two = (value: number) => String(Math.floor(value)).padStart(2, '0');
const DAY = /^\d{4}-\d{2}-\d{2}$/;

/** From the first day's midnight to that behind the last day, by the clock of an outlet. */
export function periodOfDays(first: string, last: string, offsetMin: number) {
  const offset = `${offsetMin < 0 ? '-' : '+'}${two(Math.abs(offsetMin) / 60)}:${two(Math.abs(offsetMin) % 60)}`;
  const midnight = (day: string) => `${day}T00:00:00${offset}`;
  return { starts_at: midnight(first), ends_at: midnight(addDays(last, 1)) };
}

/** The first and last day on which something holds there; null for what nobody can read. */
export function daysOfPeriod(
  { starts_at, ends_at }: { starts_at: string; ends_at: string },
  offsetMin: number,
): { first: string; last: string } | null {
  const dayAt = (ms: number) => {
    const day = new Date(ms + offsetMin * 60_000);
    return Number.isNaN(day.getTime()) ? '' : day.toISOString().slice(0, 10);
  };
  const [first, last] = [dayAt(Date.parse(starts_at)), dayAt(Date.parse(ends_at) - 1)];
  return DAY.test(first) && DAY.test(last) ? { first, last } : null;
}
