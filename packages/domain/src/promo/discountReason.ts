import { formatNumber } from '../money/formatIDR.ts';

/** Kept with the sale, in the language of the business's books. */
export const manualDiscountReason = (mode: DiscountMode, computed: number, base: number): string =>
  mode === 'percent' && base > 0
    ? `Diskon ${Math.round((computed / base) * 100)}%`
    : `Diskon Rp ${formatNumber(computed)}`;

export type DiscountMode = 'percent' | 'nominal';

/** Says nothing that the amount beside it doesn't say. */
export const isAmountReason = (reason: string): boolean =>
  /^Diskon Rp \d{1,3}(\.\d{3})*$/.test(reason.trim());

/** "10%", where the till has made a reason of it, so that each screen can say it in its own words. */
export const shareInReason = (reason: string): string | undefined =>
  /^Diskon (\d{1,3}%)$/.exec(reason.trim())?.[1];

/** Made by the till itself, so no reason that anybody gave. */
export const isAutoDerivedReason = (reason: string): boolean =>
  isAmountReason(reason) || shareInReason(reason) !== undefined;

interface Discounted {
  amount?: number | undefined;
  reason?: string | undefined;
}

/** Of two discounts that become one. */
export function reasonOfBoth(one: Discounted, other: Discounted): string | undefined {
  const given = [one, other].filter(({ amount }) => amount);
  const said = new Set(
    given.map(({ reason = '' }) => reason).filter((reason) => reason && !isAutoDerivedReason(reason)),
  );
  if (said.size > 0) return [...said].join(' + ');
  if (given.length < 2) return (given[0] ?? one).reason;
  return manualDiscountReason('nominal', (one.amount ?? 0) + (other.amount ?? 0), 0);
}
