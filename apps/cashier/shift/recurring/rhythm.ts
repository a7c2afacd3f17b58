/*
 * Puts the rhythm of a recurring expense into words: the last schedule picks a monthly, weekly or
 * every-n-days text, and its end day, if it has one, follows behind a comma. An expense without
 * schedules gives an empty text.
 */
import type { RecurringExpense } from '@meradin/wire/shift/recurringExpenses';
import type { Translate } from '../../i18n/translate';
import { dayLabel } from '../../kit/dates/dayLabel';

/** 5 January 1970 was a Monday. */
const MONDAY_MS = 4 * 86_400_000;

/** 0 is Monday. */
export const weekdayName = (weekday: number, locale: string): string =>
  new Intl.DateTimeFormat(locale, { weekday: 'long', timeZone: 'UTC' }).format(
    new Date(MONDAY_MS + weekday * 86_400_000),
  );

/** "Tiap tanggal 5", and until when. By the schedule that comes last. */
export function rhythmText({ schedules }: RecurringExpense, t: Translate, locale: string): string {
  const schedule = schedules.at(-1);
  if (!schedule) return '';
  const { freq, day_of_month, weekday, every_n_days, ends_on } = schedule;
  // A field that is null falls back to day 1, Monday or 2 days.
  const rhythm =
    freq === 'monthly'
      ? t('recurring.monthlyTpl', { day: day_of_month ?? 1 })
      : freq === 'weekly'
        ? t('recurring.weeklyTpl', { day: weekdayName(weekday ?? 0, locale) })
        : t('recurring.everyTpl', { n: every_n_days ?? 2 });
  return ends_on ? `${rhythm}, ${t('recurring.untilTpl', { day: dayLabel(ends_on, locale) })}` : rhythm;
}
