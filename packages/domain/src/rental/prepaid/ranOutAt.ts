import type { RentalPriceResult } from '../types.ts';

/** When the play went over the prepaid time that pays for it; null while it doesn't, or where there is none. */
export function prepaidRanOutAt(
  { segments }: Pick<RentalPriceResult, 'segments'>,
  now: number,
): number | null {
  const last = segments.findLastIndex(({ kind }) => kind === 'kuota');
  const paidUntil = segments[last]?.to;
  // A minimum, or the rest of a block, repeats minutes that were played before.
  const isOver = segments.slice(last + 1).some(({ from }) => from >= (paidUntil ?? 0) && from < now);
  return paidUntil !== undefined && isOver ? paidUntil : null;
}
