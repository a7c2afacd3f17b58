/*
 * Words a planned rate as its first day and its amount. The caller supplies the text for 'none',
 * since its meaning differs by rule.
 */
import { useLocale, useT } from '../../i18n/I18nProvider';
import { dayLabel } from '../../kit/dates/dayLabel';
import { type Rate, rateText } from './dealRules';

/** "Mulai Sab, 26 Des: Rp 7.000" */
export function usePlannedText(): (day: string, rate: Rate, none: string) => string {
  const t = useT();
  const locale = useLocale();
  return (day, rate, none) =>
    t('deal.plannedTpl', { day: dayLabel(day, locale), rate: rate.kind === 'none' ? none : rateText(rate) });
}
