import { DAY_MINUTES, type DaysOfPeriod } from '@meradin/domain/schedule/periodDays';
import { dayLabel } from '../../../kit/dates/dayLabel';
import { clockOfMinute } from '../../../kit/format/clock';

/** "Jum, 20 Mar – Rab, 25 Mar", with the hours of those that begin or end within a day. */
export function periodRange({ first, last, from, until }: DaysOfPeriod, locale: string): string {
  const [start, end] = [dayLabel(first, locale), dayLabel(last, locale)];
  if (from === 0 && until === DAY_MINUTES) return first === last ? start : `${start} – ${end}`;
  const [opens, closes] = [clockOfMinute(from, locale), clockOfMinute(until, locale)];
  return first === last ? `${start}, ${opens}–${closes}` : `${start} ${opens} – ${end} ${closes}`;
}
