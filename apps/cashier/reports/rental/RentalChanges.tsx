/*
 * The view of rental games whose record was changed: a row for each change with the unit, the
 * times, the cashier and the reason. Small predicates sort the rows into voids, pauses and
 * corrections, for the table as well as for the sum above it. On a phone the time of the change
 * and the name move into the note of the row, which is why one column is defined apart from the
 * others.
 */
import type { RentalChangeReport, RentalChangeRow } from '@meradin/wire/reports/rentalReports';
import type { ReactNode } from 'react';
import { outletUtcOffsetMin } from '../../api/outlet/outlets';
import { fetchRentalChanges } from '../../api/reports/rentalReports';
import { useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { type Column, cellText } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { useCellContext } from '../frame/ReportTable';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';

const isEmpty = ({ rows }: RentalChangeReport) => rows.length === 0;
/**
 * Both time columns use it, so start and change are shown in the time of the same outlet.
 */
const offsetOf = ({ outlet_id }: RentalChangeRow) => outletUtcOffsetMin(outlet_id);
/**
 * Every change other than corrected counts as a void, and a new kind would too.
 */
const isVoid = ({ change }: RentalChangeRow) => change !== 'corrected';
/**
 * It is the presence of the field that counts: 0 minutes is still a pause.
 */
const isPause = ({ paused_minutes }: RentalChangeRow) => paused_minutes !== undefined;

/** Games that an owner may want to ask about: their times were changed or stood still, or nobody paid for them. */
export function RentalChanges({ views }: { views: ReactNode }) {
  const t = useT();
  const isPhone = useIsPhone();
  const context = useCellContext();
  const { load, tools, file } = useDaysReport({
    id: 'rental',
    fetch: fetchRentalChanges,
    isEmpty,
    more: { by: 'review' },
  });
  const { rows = [] } = load.data ?? {};
  // Kept by itself because the note on a phone writes the same cell as text through cellText, and
  // so can't differ from the table.
  const changedAt: Column<RentalChangeRow> = {
    label: 'reports.rental.changedAt',
    kind: 'time',
    offsetOf,
    of: (row) => row.changed_at,
    yields: 3,
  };
  const columns: readonly Column<RentalChangeRow>[] = [
    { label: 'reports.rental.unit', kind: 'text', of: ({ unit }) => unit },
    { label: 'reports.rental.started', kind: 'time', offsetOf, of: (row) => row.started_at, yields: 2 },
    changedAt,
    { label: 'reports.rental.cashier', kind: 'text', of: ({ name }) => name, yields: 1 },
    {
      label: 'reports.rental.change',
      kind: 'text',
      // Pauses are looked for first, as their text needs the minutes. Only a row without them is
      // named by its kind of change.
      of: (row) => {
        const { paused_minutes: n } = row;
        if (n !== undefined) return t('rental.perlu.dijedaTpl', { n });
        return t(isVoid(row) ? 'reports.rental.voids' : 'reports.rental.corrections');
      },
    },
  ];
  const voids = rows.filter(isVoid).length;
  // What is neither a void nor a pause is shown as a correction, by subtraction, so the three
  // lines add up to the number of rows above them.
  const pauses = rows.filter(isPause).length;
  return (
    <TablePane
      id="rental"
      load={load}
      tools={tools}
      views={views}
      file={{ ...file, days: `perlu-dicek-${file.days}` }}
      empty={t('reports.rental.review.none')}
      rows={rows}
      columns={columns}
      keyOf={({ id }) => id}
      // A phone has no columns for when it was, and whose word.
      noteOf={(row) => {
        // On a phone the note reads time, name, reason; elsewhere it is the reason alone. Empty
        // parts are dropped so that no comma is left over, and a note with nothing in it becomes
        // undefined instead of an empty text.
        const who = isPhone ? [cellText(changedAt, row, context), row.name] : [];
        return [...who, row.reason].filter(Boolean).join(', ') || undefined;
      }}
      sum={
        <ReportSum
          label={t('reports.rental.view.review')}
          value={fmtCount(rows.length)}
          lines={[
            { label: t('reports.rental.corrections'), value: fmtCount(rows.length - voids - pauses) },
            { label: t('rental.state.dijeda'), value: fmtCount(pauses) },
            { label: t('reports.rental.voids'), value: fmtCount(voids) },
          ]}
        />
      }
    />
  );
}
