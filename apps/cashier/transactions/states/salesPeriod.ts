/*
 * Turns a chosen sales period into ISO times that start and end on midnights of the outlet.
 */
import { DAY_MS, outletMidnightMs, WIB_OFFSET_MIN } from '../api/txPeriod';

/** How far back a shop looks at its sales. */
export const PERIODS = [
  { id: 'today', labelKey: 'retail.sales.period.today' },
  { id: '7d', labelKey: 'retail.sales.period.7d' },
  { id: '30d', labelKey: 'retail.sales.period.30d' },
] as const;
export type SalesPeriod = (typeof PERIODS)[number]['id'];

/**
 * Days before today, which counts as well: 6 and today make 7. 'today' isn't listed and falls back
 * to 0.
 */
const DAYS_BEFORE: Record<string, number> = { '7d': 6, '30d': 29 };

export function periodRangeISO(
  period: SalesPeriod,
  now = Date.now(),
  offsetMin = WIB_OFFSET_MIN,
): { from: string; to: string } {
  const today = outletMidnightMs(now, offsetMin);
  return {
    from: new Date(today - (DAYS_BEFORE[period] ?? 0) * DAY_MS).toISOString(),
    to: new Date(today + DAY_MS).toISOString(),
  };
}
