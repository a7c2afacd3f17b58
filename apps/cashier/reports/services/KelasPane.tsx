import type { ClassFigures, ClassReport } from '@meradin/wire/reports/sessionReports';
import { useState } from 'react';
import { fetchKelasReport } from '../../api/reports/sessionReports';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { ChipRow } from '../../kit/controls/ChipRow';
import { FilterChip } from '../../kit/controls/FilterChip';
import { fmtCount } from '../../kit/format/count';
import { formatPercent1 } from '../../kit/format/percent';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useDaysReport } from '../frame/useDaysReport';

type Row = ClassFigures & { of: 'total' | 'class' | 'instructor' };

const isEmpty = ({ totals }: ClassReport) => totals.sessions + totals.cancelled === 0;

const kelasValue = ({ drop_in_minor, paket_value_minor }: ClassFigures) => drop_in_minor + paket_value_minor;

/** How full the classes were, and what they brought in. */
export function KelasPane() {
  const t = useT();
  const lang = useCurrentLang();
  const { load, tools, file } = useDaysReport({ id: 'kelas', fetch: fetchKelasReport, isEmpty });
  const [view, setView] = useState<'class' | 'instructor'>('class');
  const { totals, by_template = [], by_instructor = [] } = load.data ?? {};
  const rows: Row[] = [
    ...by_template.map((row) => ({ ...row, of: 'class' as const })),
    ...by_instructor.map((row) => ({
      ...row,
      of: 'instructor' as const,
      name: row.name || t('reports.kelas.nobody'),
    })),
  ];
  const columns: readonly Column<Row>[] = [
    {
      ...({ label: 'reports.kelas.csv.row', kind: 'text', onlyInFile: true } as const),
      of: (row) => t(`reports.kelas.csv.${row.of}`),
    },
    { label: 'reports.kelas.csv.name', kind: 'text', of: ({ name }) => name },
    { label: 'reports.kelas.sessions', kind: 'count', of: ({ sessions }) => sessions, yields: 2 },
    ...fileOnly('reports.kelas.csv.cancelled', ({ cancelled }) => cancelled),
    { label: 'reports.kelas.attended', kind: 'count', of: ({ attended }) => attended, yields: 1 },
    {
      ...({ label: 'reports.kelas.csv.avg', kind: 'quantity', yields: 4 } as const),
      of: (row) => row.avg_attended_x100 / 100,
    },
    {
      ...({ label: 'reports.kelas.csv.fill', kind: 'percent', yields: 3 } as const),
      of: (row) => row.fill_rate_bp / 100,
    },
    {
      ...({ label: 'reports.kelas.csv.noShowRate', kind: 'percent', onlyInFile: true } as const),
      of: (row) => row.no_show_rate_bp / 100,
    },
    ...fileOnly('reports.kelas.noShow', ({ no_show }) => no_show),
    ...fileOnly('reports.kelas.csv.lateCancels', ({ late_cancels }) => late_cancels),
    ...fileOnly('reports.kelas.csv.waitlisted', ({ waitlisted }) => waitlisted),
    ...fileOnly('reports.kelas.csv.dropIn', (row) => row.drop_in_minor, 'money'),
    ...fileOnly('reports.kelas.csv.paket', (row) => row.paket_value_minor, 'money'),
    { label: 'reports.kelas.csv.value', kind: 'money', of: kelasValue },
  ];
  const chip = (id: typeof view) => (
    <FilterChip label={t(`reports.kelas.by.${id}`)} active={view === id} onPress={() => setView(id)} />
  );
  return (
    <TablePane
      id="kelas"
      load={load}
      tools={tools}
      filters={
        <ChipRow>
          {chip('class')}
          {chip('instructor')}
        </ChipRow>
      }
      file={{ ...file, rows: totals ? [{ ...totals, of: 'total' }, ...rows] : rows }}
      empty={t('reports.kelas.none')}
      rows={rows.filter((row) => row.of === view)}
      columns={columns}
      keyOf={(row) => `${row.of} ${row.name}`}
      sum={
        totals && (
          <ReportSum
            label={t('reports.kelas.attended')}
            value={fmtCount(totals.attended)}
            lines={[
              { label: t('reports.kelas.sessions'), value: fmtCount(totals.sessions) },
              { label: t('reports.kelas.csv.fill'), value: formatPercent1(totals.fill_rate_bp / 100, lang) },
              { label: t('reports.kelas.noShow'), value: fmtCount(totals.no_show) },
              { label: t('reports.kelas.csv.dropIn'), value: totals.drop_in_minor },
              { label: t('reports.kelas.csv.paket'), value: totals.paket_value_minor },
            ]}
          />
        )
      }
    />
  );
}

const fileOnly = (
  label: string,
  of: Column<Row>['of'],
  kind: 'count' | 'text' | 'day' | 'money' = 'count',
): Column<Row>[] => [{ label, kind, of, onlyInFile: true }];
