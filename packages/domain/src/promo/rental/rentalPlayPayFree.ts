import type { MoneyMinor } from '../../money/amounts.ts';
import { mulDivHalfUp } from '../../money/mulDiv.ts';
import { RentalPriceError, type RentalSegment } from '../../rental/types.ts';

/** Of every `playMin` minutes played only the first `payMin` are paid. */
export interface PlayPayTerms {
  playMin: number;
  payMin: number;
  /** Every complete block counts, not only the first. */
  repeat: boolean;
}

/** What the free minutes of a session would have cost. */
export function rentalPlayPayFree(
  segments: readonly Pick<RentalSegment, 'kind' | 'ratePerHour' | 'billedMinutes'>[],
  { playMin, payMin, repeat }: PlayPayTerms,
): { free: MoneyMinor; freeMinutes: number; blocks: number } {
  if (!Number.isInteger(playMin) || !Number.isInteger(payMin) || payMin < 0 || payMin >= playMin) {
    throw new RentalPriceError('discount_invalid');
  }
  const paid = segments.filter((segment) => segment.kind === 'paid' && segment.billedMinutes > 0);
  const played = paid.reduce((sum, segment) => sum + segment.billedMinutes, 0);
  const complete = Math.floor(played / playMin);
  const blocks = repeat ? complete : Math.min(complete, 1);

  // Of the first n minutes, those that are free.
  const freeOf = (n: number) =>
    Math.floor(n / playMin) * (playMin - payMin) + Math.max(0, (n % playMin) - payMin);
  let from = 0;
  let rates = 0;
  for (const { billedMinutes, ratePerHour } of paid) {
    const to = Math.min(from + billedMinutes, blocks * playMin);
    rates += (freeOf(to) - freeOf(from)) * ratePerHour;
    from = to;
  }
  return { free: mulDivHalfUp(rates, 1, 60), freeMinutes: blocks * (playMin - payMin), blocks };
}
