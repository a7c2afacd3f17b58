import { localDate } from '@meradin/domain/schedule/localDate';
import { dayLabel } from '../../kit/dates/dayLabel';
import { fmtWall } from '../../kit/format/clock';

/** "19.30" by the outlet's clock, with the day when that isn't today. Empty for what is no time. */
export function bookingTimeLabel(at: string, now: number, locale: string, offsetMin: number): string {
  const time = Date.parse(at);
  if (Number.isNaN(time)) return '';
  const clock = fmtWall(time, offsetMin, locale);
  const day = localDate(time, offsetMin);
  return day === localDate(now, offsetMin) ? clock : `${dayLabel(day, locale)} ${clock}`;
}
