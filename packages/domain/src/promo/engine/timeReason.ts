import type { PromoConditions } from './conditions.ts';
import type { PromoReasonCode } from './types.ts';

const MINUTE_MS = 60_000;
const DAY_MS = 86_400_000;

/** Where the outlet's days begin and end. */
export interface OutletClock {
  utcOffsetMin: number;
  dayCutoffMin: number;
}

/** Why a promotion doesn't hold at the instant `at`; null when it does. `validTo` itself is past the end. */
export function timeReason(
  at: number,
  validity: { from: number | null; to: number | null },
  { days, window }: Pick<PromoConditions, 'days' | 'window'>,
  clock: OutletClock,
): PromoReasonCode | null {
  if (validity.from !== null && at < validity.from) return 'not_yet_active';
  if (validity.to !== null && at >= validity.to) return 'expired';
  if (days.length === 0 && !window) return null;

  const local = at + clock.utcOffsetMin * MINUTE_MS;
  const minute = Math.floor(remainder(local, DAY_MS) / MINUTE_MS);
  const acrossMidnight = window !== null && window.start > window.end;
  if (days.length > 0) {
    // The small hours of a Friday night still belong to Friday, whatever the outlet's business day says.
    const day =
      acrossMidnight && minute < window.end
        ? Math.floor(local / DAY_MS) - 1
        : Math.floor((local - clock.dayCutoffMin * MINUTE_MS) / DAY_MS);
    // Day 0, 1 January 1970, was a Thursday.
    if (!days.includes(remainder(day + 4, 7))) return 'condition_day_of_week';
  }
  if (window) {
    const inside = acrossMidnight
      ? minute >= window.start || minute < window.end
      : minute >= window.start && minute < window.end;
    if (!inside) return 'condition_hour_window';
  }
  return null;
}

function remainder(value: number, by: number): number {
  return ((value % by) + by) % by;
}
