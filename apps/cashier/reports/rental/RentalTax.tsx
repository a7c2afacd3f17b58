/*
 * Shows what was taken for rented time by category, with the rate and the tax on it. The play
 * charge and the top-up to the minimum are separate columns, and one helper joins them both for
 * the time column and for the line under the total. A row's key joins source and category, because
 * rows from different sources may lack a category that would tell them apart.
 */
import type { RentalTaxReport, RentalTaxRow } from '@meradin/wire/reports/rentalReports';
import type { ReactNode } from 'react';
import { fetchRentalTax } from '../../api/reports/rentalReports';
import { useT } from '../../i18n/I18nProvider';
import { percentOfBp } from '../../kit/format/percent';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';

const isEmpty = ({ rows }: RentalTaxReport) => rows.length === 0;
/**
 * The whole charge for time: 80,000 for play and 20,000 towards the minimum make 100,000.
 */
const baseOf = ({ play_minor, min_spend_minor }: RentalTaxRow) => play_minor + min_spend_minor;

/** What entertainment tax is paid on. */
export function RentalTax({ views }: { views: ReactNode }) {
  const t = useT();
  const { load, tools, file } = useDaysReport({
    id: 'rental',
    fetch: fetchRentalTax,
    isEmpty,
    more: { by: 'tax' },
  });
  // The total tax is taken from the report as it was worked out there, not added up from the rows;
  // it is 0 until data arrives.
  const { rows = [], tax_minor = 0 } = load.data ?? {};
  // Built inside the component, unlike a fixed list, since the first column needs the translator
  // for rows without a category.
  const columns: readonly Column<RentalTaxRow>[] = [
    {
      label: 'reports.rental.category',
      kind: 'text',
      // A category's own name wins. An empty one falls back by source: 'kept' gets the booking
      // label, any other source the prepaid label.
      of: ({ category, source }) =>
        category || t(source === 'kept' ? 'reports.rental.booking.kept' : 'reports.rental.category.prepaid'),
    },
    { label: 'reports.rental.play', kind: 'money', of: (row) => row.play_minor, yields: 1, hasTotal: true },
    {
      label: 'reports.rental.minimum',
      kind: 'money',
      of: (row) => row.min_spend_minor,
      yields: 2,
      hasTotal: true,
    },
    { label: 'reports.rental.time', kind: 'money', of: baseOf, hasTotal: true },
    {
      label: 'reports.rental.taxRate',
      kind: 'text',
      // A rate of 0 gives null, so no percentage is formatted for it.
      of: ({ rate_bp }) => (rate_bp ? percentOfBp(rate_bp) : null),
    },
    { label: 'reports.rental.tax', kind: 'money', of: (row) => row.tax_minor, hasTotal: true },
  ];
  return (
    <TablePane
      id="rental"
      load={load}
      tools={tools}
      views={views}
      file={{ ...file, days: `pajak-${file.days}` }}
      empty={t('reports.rental.none')}
      rows={rows}
      columns={columns}
      keyOf={({ source, category_id }) => source + category_id}
      sum={
        <ReportSum
          label={t('reports.rental.tax')}
          value={tax_minor}
          lines={[
            { label: t('reports.rental.time'), value: rows.reduce((sum, row) => sum + baseOf(row), 0) },
          ]}
        />
      }
    />
  );
}
