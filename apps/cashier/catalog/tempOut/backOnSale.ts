/*
 * Puts a return time into words as today, tomorrow or a later day, by the calendar of the till's
 * outlet.
 */
import { utcOffsetOf } from '@meradin/domain/schedule/outletOffset';
import { clockNow } from '../../api/http/serverClock';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import type { Translate } from '../../i18n/translate';
import { fmtWall } from '../../kit/format/clock';
import { formatDay } from '../../kit/format/days';

const DAY_MS = 86_400_000;

/** "besok jam 04.00", by the clock on the outlet's wall. */
export function backOnSale(t: Translate, until: string, locale: string, now = clockNow()): string {
  const offset = utcOffsetOf(getTillOutlet());
  const at = Date.parse(until);
  // The offset, in minutes, is added first so that days change at the outlet's midnight: with 420,
  // 18:00 UTC becomes 01:00 and counts as the next day.
  const dayOf = (ms: number) => Math.floor((ms + offset * 60_000) / DAY_MS);
  const time = fmtWall(at, offset, locale);
  const days = dayOf(at) - dayOf(now);
  if (days > 1) return t('tempOut.laterTpl', { day: formatDay(new Date(at), locale), time });
  // A day that has already passed is worded as today too.
  return t(days === 1 ? 'tempOut.tomorrowTpl' : 'tempOut.todayTpl', { time });
}
