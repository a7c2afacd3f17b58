import type { RecentOrdersQuery } from '../../api/transactions/recentOrdersCache';

export type TxPeriod = 'shift' | 'today' | 'yesterday' | '7d' | '30d';

/** Western Indonesia. */
export const WIB_OFFSET_MIN = 420;

const MINUTE_MS = 60_000;
export const DAY_MS = 86_400_000;

/** When the outlet's day began that `at` belongs to: not at midnight where people sell on after it. */
export function outletMidnightMs(at: number, offsetMin = WIB_OFFSET_MIN): number {
  const local = at + offsetMin * MINUTE_MS;
  const sinceMidnight = ((local % DAY_MS) + DAY_MS) % DAY_MS;
  return at - sinceMidnight;
}

export type TxRange = Required<Pick<RecentOrdersQuery, 'from' | 'to' | 'window'>>;

/** A shift without a known start is today; null for a period that nobody knows. */
export function txPeriodRange(
  period: TxPeriod,
  now: number,
  shiftStartedAt?: string | null,
  offsetMin = WIB_OFFSET_MIN,
): TxRange | null {
  const today = outletMidnightMs(now, offsetMin);
  const settled = (from: number, to = today + DAY_MS): TxRange => ({
    from: new Date(from).toISOString(),
    to: new Date(to).toISOString(),
    window: 'settled',
  });
  switch (period) {
    case 'shift':
      return { ...settled(today), ...(shiftStartedAt && { from: shiftStartedAt }) };
    case 'today':
      return settled(today);
    case 'yesterday':
      return settled(today - DAY_MS, today);
    case '7d':
      return settled(today - 6 * DAY_MS);
    case '30d':
      return settled(today - 29 * DAY_MS);
    default:
      return null;
  }
}

/** Whether sales can still come in. */
export const isLiveTxPeriod = (period: TxPeriod): boolean => period !== 'yesterday';
