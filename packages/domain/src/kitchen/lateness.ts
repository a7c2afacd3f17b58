/** A round that guests have waited so long for is late. */
export const LATE_MS = 900_000;
/** Paper that comes out later surprises the kitchen: people decide. */
export const STALE_PAPER_MS = 900_000;
/** What was sent longer ago is on the table: where its guests sit by now is no news. */
export const EATEN_MS = 3_600_000;
/** Nobody cooks for so long: it was served without a tap. */
export const FORGOTTEN_MS = 5_400_000;

/** What nobody has touched for so long was left over on the display, not in the pan. */
export const LEFT_OVER_MS = 24 * 3_600_000;

/** From when on a round has been waited for. What was ordered for a later hour is late at that hour, not before. */
export const waitedForSince = (sentAtMs: number, wantedAt: string | null | undefined): number =>
  wantedAt ? Math.max(sentAtMs, Date.parse(wantedAt) - LATE_MS) : sentAtMs;

/** What was paid so long ago was served, though nobody has tapped it away. */
export const PAID_FOLDS_MS = 4 * 3_600_000;
