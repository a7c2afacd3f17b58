import type { XReport, ZReport } from '@meradin/wire/shiftReports';
import { createFileCache } from './cache/fileCache';
import { apiFetch } from './http/client';
import { errorStatus } from './http/errors';

export type { XReport } from '@meradin/wire/shiftReports';

/** A till looks at one running shift: the last report of it is enough. */
const cache = createFileCache<{ shiftId: string; report: XReport }>({
  name: 'xreport',
  field: 'latest',
  isPayload: (value): value is { shiftId: string; report: XReport } =>
    typeof (value as { shiftId?: unknown } | null)?.shiftId === 'string',
});

export interface DatedXReport {
  report: XReport;
  /** When the server made it. */
  asOf: number;
  /** The server could not be asked: this is what it said the last time. */
  isCopy: boolean;
}

export async function fetchXReport(shiftId: string): Promise<DatedXReport> {
  try {
    const path = `/v1/shifts/${encodeURIComponent(shiftId)}/x-report`;
    const report = await apiFetch<XReport>(path, { revalidateBootReuse: true });
    void cache.save({ shiftId, report });
    return { report, asOf: Date.now(), isCopy: false };
  } catch (error) {
    const status = errorStatus(error) ?? 0;
    const isRefused = status >= 400 && status < 500 && status !== 429;
    const copy = isRefused ? undefined : await loadXReport(shiftId);
    if (copy) return copy;
    throw error;
  }
}

/** What the device knows of a shift without asking. */
export async function loadXReport(shiftId: string): Promise<DatedXReport | undefined> {
  const latest = await cache.load();
  if (latest?.shiftId !== shiftId) return undefined;
  return { report: latest.report, asOf: cache.savedAt() ?? 0, isCopy: true };
}

/** The report of a closed shift, whether the server made it or this device. */
export type ZReportSummary = Omit<ZReport, 'expected_close' | 'closing_count'> & {
  expected_cash: number;
  counted_cash: number;
};

export async function fetchZReportSummary(shiftId: string): Promise<ZReportSummary> {
  const path = `/v1/shifts/${encodeURIComponent(shiftId)}/z-report`;
  const { expected_close, closing_count, ...report } = await apiFetch<ZReport>(path);
  return { ...report, expected_cash: expected_close, counted_cash: closing_count };
}
