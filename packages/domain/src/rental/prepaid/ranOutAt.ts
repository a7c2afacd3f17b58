import type { RentalPriceResult } from '../types.ts';

/** When the play went over the prepaid time that pays for it; null while it doesn't, or where there is none. */
export function prepaidRanOutAt(
  { segments }: Pick<RentalPriceResult, 'segments'>,
  now: number,
): number | null {
  const last = segments.findLastIndex(({ kind }) => kind === 'kuota');
  const { to: paidUntil, unitId: paidOn } = segments[last] ?? {};
  // A minimum, or the rest of a block, repeats minutes that were played before. Whoever has moved may have hours left for
  // the first unit.
  const isOver = segments
    .slice(last + 1)
    .some(({ from, unitId }) => unitId === paidOn && from >= (paidUntil ?? 0) && from < now);
  return paidUntil !== undefined && isOver ? paidUntil : null;
}
