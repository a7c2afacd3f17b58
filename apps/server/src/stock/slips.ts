/** Nothing becomes so much more or less within days: the first figure had a digit too many or too few, and was never true. */
export const isSlip = (typed: number, right: number): boolean =>
  typed > 0 && right > 0 && Math.max(typed / right, right / typed) >= 8;

export const isInFirstDays = (since: string, at: string): boolean =>
  Date.parse(at) - Date.parse(since) <= 7 * 86_400_000;
