/*
 * Tells how the points of all members went from the start of a month to its end. LINES fixes the
 * order and the sign of each entry, the answer gives the amounts, and the pane joins the two into
 * rows. The summary repeats the closing points. The closing line comes from the answer and isn't
 * worked out from the lines above it.
 */
import type { PointsMonth } from '@meradin/wire/reports/customerReports';
import { fetchPointsMonth } from '../../api/reports/customerReports';
import { useT } from '../../i18n/I18nProvider';
import { fmtCount } from '../../kit/format/count';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useMonthReport } from '../frame/useMonthReport';

/** From what there was to what is left; the first and the last are no movements. */
const LINES: readonly [line: keyof PointsMonth, sign: 1 | -1][] = [
  ['opening', 1],
  ['earned', 1],
  ['redeemed', -1],
  ['returned', 1],
  ['reversed', -1],
  ['expired', -1],
  ['adjusted', 1],
  ['closing', 1],
];

interface Line {
  line: keyof PointsMonth;
  points: number;
}

/**
 * Every field has to be 0. A month in which points were only earned and spent again is still
 * shown, even if it opens and closes at 0.
 */
const isEmpty = (month: PointsMonth) => Object.values(month).every((points) => points === 0);

/** The points that members still can spend, and how they came by them. */
export function PointsPane() {
  const t = useT();
  const { load, tools, name, fileMonth } = useMonthReport({
    id: 'points',
    // The request wants a month, so the day is cut off the first date: 2024-03-01 becomes 2024-03.
    fetch: (_, { from }) => fetchPointsMonth(from.slice(0, 7)),
    isEmpty,
    isOfAll: true,
    monthOf: 'held',
  });
  const { data } = load;
  // A movement of zero is left out, but the opening and closing lines stay. With 100 at first, 50
  // earned and 30 redeemed, the rows read 100, 50, -30 and then the closing points.
  const rows = data
    ? LINES.map(([line, sign]): Line => ({ line, points: sign * data[line] })).filter(
        ({ line, points }) => points !== 0 || line === 'opening' || line === 'closing',
      )
    : [];
  const columns: readonly Column<Line>[] = [
    { label: 'reports.points.what', kind: 'text', of: ({ line }) => t(`reports.points.line.${line}`) },
    { label: 'reports.item.points', kind: 'money', of: ({ points }) => points },
  ];
  return (
    <TablePane
      id="points"
      load={load}
      tools={tools}
      file={{ period: name, days: fileMonth }}
      empty={t('reports.points.none', { month: name })}
      rows={rows}
      columns={columns}
      keyOf={({ line }) => line}
      sum={data && <ReportSum label={t('reports.points.left')} value={fmtCount(data.closing)} />}
    />
  );
}
