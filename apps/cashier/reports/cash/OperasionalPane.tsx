/*
 * Lists the shifts that are open now, with the outlet, the cashier, the float and how long each
 * has run. The report takes no parameters, so there is no period or outlet to choose. The summary
 * counts the open shifts and adds two figures from the stats of the answer. shiftElapsed turns an
 * opening time into a short text, measured against one reading of the server clock per render.
 */
import type { OpenDrawer } from '@meradin/wire/reports/cashReports';
import { clockNow } from '../../api/http/serverClock';
import { fetchOperasional } from '../../api/reports/cashReports';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { fmtCount } from '../../kit/format/count';
import type { Column } from '../frame/columns';
import { ReportSum } from '../frame/ReportSum';
import { TablePane } from '../frame/TablePane';
import { useReport } from '../load/useReport';

/**
 * An answer without open shifts still has stats to show, and the summary says in words that nobody
 * sells, so the pane never counts as empty.
 */
const neverEmpty = () => false;
const MINUTE_MS = 60_000;

/** How long a shift has run. A clock that runs behind doesn't make it negative. */
export function shiftElapsed(now: number, openedAt: string, t: Translate): string {
  // Only full minutes count: 119 seconds are 1 minute.
  const minutes = Math.max(0, Math.floor((now - Date.parse(openedAt)) / MINUTE_MS));
  // A date that can't be parsed gives NaN, which Math.max passes on, so it is still caught here.
  if (Number.isNaN(minutes)) return '—';
  // From 60 minutes on the text has hours and a rest: 125 minutes are 2 hours and 5 minutes.
  return minutes < 60
    ? t('reports.ops.shifts.minutesShortTpl', { count: minutes })
    : t('reports.ops.shifts.hoursMinutesShortTpl', {
        hours: Math.floor(minutes / 60),
        minutes: minutes % 60,
      });
}

/** Who sells at this very moment, in all outlets. */
export function OperasionalPane() {
  const t = useT();
  const load = useReport({ id: 'operasional', params: {}, fetch: fetchOperasional, isEmpty: neverEmpty });
  // Until there is data, shifts is an empty list and stats is undefined, which holds back the
  // summary.
  const { stats, shifts = [] } = load.data ?? {};
  // Read once, so that all rows of a render are measured against the same moment.
  const now = clockNow();
  const columns: readonly Column<OpenDrawer>[] = [
    { label: 'reports.cs.col.outlet', kind: 'text', of: (row) => row.outlet_name },
    {
      label: 'reports.cs.col.cashier',
      kind: 'text',
      // An empty name gets the substitute too, not just a missing one.
      of: (row) => row.cashier_name || t('reports.ops.shifts.noName'),
      yields: 1,
    },
    { label: 'reports.cs.col.float', kind: 'money', of: (row) => row.opening_float, yields: 2 },
    {
      label: 'reports.ops.shifts.since',
      kind: 'text',
      of: (row) => shiftElapsed(Number(now), row.opened_at, t),
    },
  ];
  return (
    <TablePane
      id="operasional"
      load={load}
      empty=""
      rows={shifts}
      columns={columns}
      keyOf={({ id }) => id}
      sum={
        stats && (
          <ReportSum
            label={t('reports.ops.shifts.title')}
            value={shifts.length === 0 ? t('reports.ops.shifts.empty') : fmtCount(shifts.length)}
            lines={[
              { label: t('reports.ops.itemsSellable'), value: fmtCount(stats.items_sellable) },
              { label: t('reports.ops.customers'), value: fmtCount(stats.customers_total) },
            ]}
          />
        )
      }
    />
  );
}
