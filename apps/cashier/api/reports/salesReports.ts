/*
 * Reads the sales report of some days as JSON with a comparison, as CSV text of one table, or as
 * an XLSX blob. All three get their path from buildSalesReportPath, whose second parameter admits
 * just the options that belong to a format.
 */
import type { SalesReport, SalesReportQuery } from '@meradin/wire/reports/salesReports';
import { apiFetch, apiFetchRaw } from '../http/client';

export type SalesTable = NonNullable<SalesReportQuery['projection']>;

/** The words in a file. Without it they are Indonesian. */
export type FileLocale = NonNullable<SalesReportQuery['locale']>;

export interface SalesReportParams {
  /** Business days, both included. */
  from: string;
  to: string;
  /** All outlets when missing. */
  outletId?: string | undefined;
}

function buildSalesReportPath(
  { from, to, outletId }: SalesReportParams,
  more:
    | { format: 'json'; compare: 'prev' }
    | { format: 'csv'; projection: SalesTable; locale: FileLocale }
    | { format: 'xlsx'; locale: FileLocale },
): string {
  // getTimezoneOffset is negative east of Greenwich, so its sign is turned: a device at UTC+7
  // gives -420 and sends 420. It is the device's offset at the moment of asking, not that of the
  // outlet.
  const query = new URLSearchParams({
    from,
    to,
    tz_offset_minutes: String(-new Date().getTimezoneOffset()),
    ...(outletId && { outlet_id: outletId }),
    ...more,
  });
  return `/v1/reports/sales?${query}`;
}

/** Beside the same days before. */
export const fetchSalesReport = (params: SalesReportParams) =>
  apiFetch<SalesReport>(buildSalesReportPath(params, { format: 'json', compare: 'prev' }));

export async function fetchSalesReportCsv(
  params: SalesReportParams,
  table: SalesTable,
  locale: FileLocale,
): Promise<string> {
  const answer = await apiFetchRaw(
    buildSalesReportPath(params, { format: 'csv', projection: table, locale }),
  );
  // Drops a byte order mark left at the start, which would become part of the first cell.
  return (await answer.text()).replace(/^\uFEFF/, '');
}

/** All tables, a sheet each. */
export async function fetchSalesReportXlsx(params: SalesReportParams, locale: FileLocale): Promise<Blob> {
  return (await apiFetchRaw(buildSalesReportPath(params, { format: 'xlsx', locale }))).blob();
}
