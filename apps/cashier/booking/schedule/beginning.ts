const BEFORE_NOW_MIN = 75;

/** The minute at the upper edge of a day that is opened: where the eye looks for what comes next. */
export function beginningOf(day: {
  /** All that is drawn. */
  window: { fromMin: number; toMin: number };
  /** When the outlet opens or its first customer is booked. */
  opensMin: number;
  /** Null on other days than today. */
  nowMin: number | null;
  /** How much of it is seen at once. */
  seenMin: number;
}): number {
  const { window, opensMin, nowMin, seenMin } = day;
  if (nowMin === null || nowMin < window.fromMin || nowMin > window.toMin) return window.fromMin;
  const from = Math.max(window.fromMin, nowMin - BEFORE_NOW_MIN);
  // Long before the doors open, the hours around now are empty and would fill more than half of what is seen.
  const isSeen = nowMin >= opensMin || opensMin - from <= seenMin / 2;
  // No further than it can be scrolled.
  return Math.max(window.fromMin, Math.min(isSeen ? from : opensMin, window.toMin - seenMin));
}
