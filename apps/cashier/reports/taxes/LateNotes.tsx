/*
 * Writes a note for each late arrival of sales that changed a month's tax. `shortDay` formats in
 * UTC because a bare date is parsed as midnight UTC; a zone to the west would show the day before.
 */
import type { LateTaxes } from '@meradin/wire/reports/taxReports';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { SumNote } from '../frame/ReportSum';

/** "30 Nov" */
export const shortDay = (day: string, locale: string) =>
  new Intl.DateTimeFormat(locale, { day: 'numeric', month: 'short', timeZone: 'UTC' }).format(new Date(day));

/** A month that has been filed may have changed since. */
export function LateNotes({ late }: { late: readonly LateTaxes[] }) {
  const t = useT();
  const locale = useLocale();
  // The sign picks the wording and the amount loses it: -12,000 reads as 12,000 less.
  return late.map(({ sold_on, received_on, count, tax_minor }) => (
    <SumNote
      key={received_on}
      title={t('reports.tax.lateTpl', {
        n: count,
        day: shortDay(sold_on, locale),
        received: shortDay(received_on, locale),
      })}
      text={t(tax_minor < 0 ? 'reports.tax.lateLessTpl' : 'reports.tax.lateMoreTpl', {
        tax: 'PB1',
        amount: fmtIDR(Math.abs(tax_minor)),
      })}
    />
  ));
}
