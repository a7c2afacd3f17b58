import type { ReportPeriod } from '@meradin/domain/schedule/reportPeriod';
import type { Translate } from '../i18n/translate';
import { dayLabel } from '../kit/dates/dayLabel';
import { formatReportWindow } from '../reports/period/formatReportWindow';

/** What the days are called that the figures are set beside, within a sentence: "Rabu lalu". */
export function beforeWord(
  range: ReportPeriod['preset'],
  { from, to }: { from: string; to: string },
  locale: string,
  t: Translate,
): string {
  if (range === 'week' || range === 'month') return t(`dasbor.before.${range}`);
  if (range !== 'today') return from === to ? dayLabel(from, locale) : formatReportWindow(from, to, locale);
  const day = new Intl.DateTimeFormat(locale, { weekday: 'long', timeZone: 'UTC' }).format(new Date(from));
  return t('dasbor.before.dayTpl', { day });
}

/** The same where nothing stands before it. */
export const atStart = (word: string): string => word.charAt(0).toUpperCase() + word.slice(1);
