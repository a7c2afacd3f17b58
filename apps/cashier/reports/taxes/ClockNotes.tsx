import type { ClockMove } from '@meradin/wire/reports/taxReports';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { fmtIDR } from '../../kit/format/money';
import { SumNote } from '../frame/ReportSum';
import { shortDay } from './LateNotes';

/** The day ends at another hour now, which has moved sales over the end of a month. */
export function ClockNotes({ moves = [], tax }: { moves?: readonly ClockMove[] | undefined; tax: string }) {
  const t = useT();
  const locale = useLocale();
  return moves.map(({ changed_on, tax_minor }) => (
    <SumNote
      key={changed_on}
      title={t('reports.tax.clockTpl', { day: shortDay(changed_on, locale) })}
      text={t(tax_minor < 0 ? 'reports.tax.lateLessTpl' : 'reports.tax.lateMoreTpl', {
        tax,
        amount: fmtIDR(Math.abs(tax_minor)),
      })}
    />
  ));
}
