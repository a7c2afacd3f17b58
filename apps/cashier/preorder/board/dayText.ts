import { localDate } from '@meradin/domain/schedule/localDate';
import { dayAt } from '@meradin/domain/titipan/waiting';
import { dayLabel } from '../../kit/dates/dayLabel';
import type { Words } from '../../titipan/board/goodsWords';

const [MINUTE_MS, DAY_MS] = [60_000, 86_400_000];
const NEAR: Record<string, string> = { '-1': 'yesterday', 0: 'today', 1: 'tomorrow' };

/** "Besok", or "Sel, 5 Jan", by the calendar on the outlet's wall. */
export function dayText(iso: string, { t, locale, time }: Words): string {
  const ms = Date.parse(iso);
  if (Number.isNaN(ms)) return '';
  const near = NEAR[dayAt(ms, time.offsetMin) - dayAt(time.now, time.offsetMin)];
  return near ? t(`titipanBoard.${near}`) : dayLabel(localDate(ms, time.offsetMin), locale);
}

/** The same within a sentence. */
export function dayWithin(iso: string, words: Words): string {
  const [near, day] = [
    dayText(iso, words),
    dayLabel(localDate(Date.parse(iso), words.time.offsetMin), words.locale),
  ];
  return near === day ? day : near.toLowerCase();
}

/** A customer may come until the day is over. */
export const endOfDay = (day: string, offsetMin: number): string =>
  new Date(Date.parse(day) + DAY_MS - 1_000 - offsetMin * MINUTE_MS).toISOString();
