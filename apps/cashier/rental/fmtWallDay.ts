import type { Translate } from '../i18n/translate';
import { fmtWall } from '../kit/format/clock';
import { outletDayTime } from '../kit/format/days';

const DAY = 86_400;

/** "22.54", or "kemarin 22.54" and "12 Des 22.54" of what began on another day of the outlet. Seconds, not milliseconds. */
export function fmtWallDay(
  at: number,
  { now, offsetMin, locale, t }: { now: number; offsetMin: number; locale: string; t: Translate },
): string {
  const dayOf = (second: number) => Math.floor((second + offsetMin * 60) / DAY);
  const days = dayOf(now) - dayOf(at);
  if (days > 1) return outletDayTime(at * 1000, offsetMin, locale);
  const time = fmtWall(at * 1000, offsetMin, locale);
  return days === 1 ? t('rental.line.yesterdayTpl', { time }) : time;
}
