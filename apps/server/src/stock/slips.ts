/** Nothing becomes so much more or less within days: the first figure had a digit too many or too few, and was never true. */
export const isSlip = (typed: number, right: number): boolean =>
  typed > 0 && right > 0 && Math.max(typed / right, right / typed) >= 8;

const digitsOf = (quantity: number): string => String(quantity).replace('.', '').replace(/^0+/, '');
/**
 * Of some 30 nearly all can be gone within days, so of so few the right digits have to be among the typed ones. Nor is it a
 * slip when many more have come that nobody had written down: one who leaves a digit out has typed the others.
 */
export const isMiscount = (typed: number, right: number): boolean =>
  isSlip(typed, right) &&
  (right > typed
    ? digitsOf(right).includes(digitsOf(typed))
    : typed > 30 || digitsOf(typed).includes(digitsOf(right)));

const FIRST_DAYS_MS = 7 * 86_400_000;
export const isInFirstDays = (since: string, at: string): boolean =>
  Date.parse(at) - Date.parse(since) <= FIRST_DAYS_MS;
