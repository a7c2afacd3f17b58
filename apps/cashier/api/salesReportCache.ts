/*
 * Keeps sales reports for 15 minutes, by their days and outlet, so that the same question needn't
 * go to the server again. The data is kept as unknown, and its reader has to know the type.
 */
import { canonicalText, createKeyedCache, type KeyedEntry } from './cache/keyedCache';

export interface SalesReportPeriod {
  from: string;
  to: string;
  /** All outlets when missing. */
  outletId?: string;
}

const reports = createKeyedCache<unknown>({
  name: 'sales-report-cache',
  maxAgeMs: 900_000,
  maxEntries: 12,
});

/**
 * A missing outletId and an empty one give the same key, so all outlets together have one entry.
 */
const keyOf = ({ from, to, outletId = '' }: SalesReportPeriod) => canonicalText({ from, to, outletId });

export const hydrateSalesReportCache = reports.hydrate;
export const clearSalesReportCache = reports.clear;
export const cacheSalesReport = (period: SalesReportPeriod, data: unknown) =>
  reports.set(keyOf(period), data);
export const getCachedSalesReportEntry = (period: SalesReportPeriod): KeyedEntry<unknown> | undefined =>
  reports.get(keyOf(period));
export const getCachedSalesReport = (period: SalesReportPeriod): unknown =>
  getCachedSalesReportEntry(period)?.data;
