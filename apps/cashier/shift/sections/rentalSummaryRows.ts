/*
 * Turns the rental summary of a closed shift into label and value rows, and those into slip text
 * under a heading. Both values and labels are ready to show, as some values are minutes and not
 * money.
 */
import { formatNumber } from '@meradin/domain/money/formatIDR';
import type { ZReportSummary } from '../../api/shift/shiftReports';
import type { Translate } from '../../i18n/translate';
import { rowLine } from '../../printer/escpos';
import type { SectionPrint } from './sectionPrint';

type Rented = Pick<ZReportSummary, 'rental_summary'>;

/** What a hall has rented out in a shift; none where nobody rents. */
export function rentalSummaryRows({ rental_summary: rented }: Rented, t: Translate): [string, string][] {
  if (!rented) return [];
  const { kuota_sold_count: sold, kuota_used_minutes: used, flagged_sessions: flagged = 0 } = rented;
  // An undefined `kuota` figure leaves its row out, while a 0 still gives one. Flagged sessions
  // show only above 0, and a category without a name takes the text for others.
  return [
    ...rented.by_category.map(({ name, amount }): [string, string] => [
      name || t('rental.z.other'),
      formatNumber(amount),
    ]),
    [t('rental.z.ph'), formatNumber(rented.pajak_hiburan)],
    ...(sold === undefined
      ? []
      : [[t('rental.z.kuotaSold', { n: sold }), formatNumber(rented.kuota_sold_amount ?? 0)] as const]),
    ...(used === undefined ? [] : [[t('rental.z.kuotaUsed'), t('rental.z.minutes', { n: used })] as const]),
    [t('rental.z.undone'), formatNumber(rented.undone)],
    ...(flagged > 0 ? [[t('rental.z.flagged'), formatNumber(flagged)] as const] : []),
    [t('rental.z.running'), formatNumber(rented.running_at_close)],
  ].map(([label, value]) => [label!, value!]);
}

/**
 * Some rows are there with any summary, so "" comes only without one.
 */
export function rentalSlipLines(summary: Rented, { t }: SectionPrint): string {
  const rows = rentalSummaryRows(summary, t);
  return rows.length > 0
    ? `${t('rental.z.title')}\n${rows.map(([label, value]) => rowLine(label, value)).join('')}`
    : '';
}
