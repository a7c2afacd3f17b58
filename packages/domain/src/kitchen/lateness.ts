/** A round that guests have waited so long for is late. */
export const LATE_MS = 900_000;
/** Nobody cooks for so long: it was served without a tap. */
export const FORGOTTEN_MS = 5_400_000;
/** What was paid so long ago was served, though nobody has tapped it away. */
export const PAID_FOLDS_MS = 4 * 3_600_000;
