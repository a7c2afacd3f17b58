import { clockAt } from '../../kit/format/clock';
import { dayOffset, formatDay } from '../../kit/format/days';

/** "19.30", with the day when that isn't today. Empty for what is no time. */
export function bookingTimeLabel(at: string, now: number, locale: string): string {
  const clock = clockAt(at, locale);
  const date = new Date(at);
  return clock && dayOffset(new Date(now), date) !== 0 ? `${formatDay(date, locale)} ${clock}` : clock;
}
