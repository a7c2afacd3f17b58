import type { RentalOutletHours } from '@meradin/domain/rental/config';
import { addDays } from '@meradin/domain/schedule/businessDay';

const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** How many seconds between two moments on a wall lie in each hour of the day. */
export function secondsByHour(from: number, to: number): number[] {
  const seconds = Array.from({ length: 24 }, () => 0);
  for (let at = from; at < to; ) {
    const next = Math.min(to, (Math.floor(at / HOUR) + 1) * HOUR);
    seconds[Math.floor((at % DAY) / HOUR)]! += next - at;
    at = next;
  }
  return seconds;
}

export const addHours = (all: readonly (readonly number[])[]): number[] =>
  Array.from({ length: 24 }, (_, hour) => all.reduce((sum, hours) => sum + hours[hour]!, 0));

/** For how long a unit could have been rented on some days, until now; without opening hours it always can. */
export function openByHour(
  hours: readonly RentalOutletHours[],
  { from, to }: { from: string; to: string },
  now: number,
): number[] {
  const days: number[][] = [];
  for (let day = from; day <= to; day = addDays(day, 1)) {
    const midnight = Date.parse(day) / 1000;
    const weekday = new Date(day).getUTCDay() || 7;
    const { open_min, close_min, closed } =
      hours.length === 0
        ? { open_min: 0, close_min: 0, closed: false }
        : (hours.find((each) => each.weekday === weekday) ?? { open_min: 0, close_min: 0, closed: true });
    if (closed) continue;
    const closing = midnight + close_min * MINUTE + (close_min <= open_min ? DAY : 0);
    days.push(secondsByHour(midnight + open_min * MINUTE, Math.min(now, closing)));
  }
  return addHours(days);
}
