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
  const local = at + clock.utcOffsetMin * MINUTE_MS;
  const sinceMidnight = remainder(local, DAY_MS);
  const minute = Math.floor(sinceMidnight / MINUTE_MS);
  const acrossMidnight = window !== null && window.start > window.end;
  // The small hours of a Friday night still belong to Friday, whatever the outlet's business day says.
  const isNight = acrossMidnight && minute < window.end;
  const evening = isNight ? at - sinceMidnight - MINUTE_MS : at;
  if (validity.from !== null && evening < validity.from) return 'not_yet_active';
  if (validity.to !== null && evening >= validity.to) return 'expired';

  if (days.length > 0) {
    const day = isNight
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
