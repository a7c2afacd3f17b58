/** An item says for itself whether it can be booked; without a word, the items of service businesses can. */
export function serviceBookingBookable(flag: boolean | null | undefined, vertical: string): boolean {
  return flag ?? vertical === 'service';
}

/** The first duration that is one: what was typed, then the size's, then the item's. */
export function serviceBookingLineDuration(
  ...candidates: readonly (number | null | undefined)[]
): number | null {
  return candidates.find((minutes) => typeof minutes === 'number' && minutes > 0) ?? null;
}
