/*
 * Sums charged time by tax rate and works out service charge and tax once for each sum. timeTaxes
 * gathers the amounts, byRate adds up those that share a rate, and taxPart turns each sum into a
 * total. The result holds package and open time together in one list and open time alone in
 * another.
 */
import { applyPercentBp, extractInclusiveTax } from '../../money/percent.ts';
import type { RentalSnapshot, RentalTax, RentalTaxPart } from '../types.ts';
import type { PricedSession } from './normalise.ts';
import type { PricedSegment } from './segments.ts';

/** The service charge and the entertainment tax on all time, and those on the open time alone. */
export function timeTaxes(
  { first, snapshots }: PricedSession,
  segments: readonly PricedSegment[],
  packageTime: number,
): { parts: RentalTaxPart[]; openByBp: RentalTaxPart[]; taxes: RentalTax[] } {
  const open = segments
    .filter(({ segment }) => segment.kind === 'paid')
    .map(({ segment, snap }) => ({ bp: snapshots[snap]!.pajakHiburanBp, amount: segment.amount }));
  // A package is taxed at the first snapshot's rate, open time at the rate of the snapshot it was
  // played under.
  const all = packageTime > 0 ? [{ bp: first.pajakHiburanBp, amount: packageTime }, ...open] : open;
  const parts = byRate(first, all);
  return {
    parts,
    openByBp: byRate(first, open),
    taxes: parts
      .filter(({ bp, total, tax }) => bp > 0 && total - tax > 0)
      .map(({ bp, total, tax }) => ({
        code: 'PAJAK_HIBURAN',
        bp,
        base: total - tax,
        amount: tax,
        inclusive: first.pricesIncludeTax,
      })),
  };
}

function byRate(terms: RentalSnapshot, amounts: readonly { bp: number; amount: number }[]): RentalTaxPart[] {
  const sums = new Map<number, number>();
  // Adding up before rounding keeps split segments from each rounding their own tax.
  for (const { bp, amount } of amounts) sums.set(bp, (sums.get(bp) ?? 0) + amount);
  return [...sums].sort(([a], [b]) => a - b).map(([bp, amount]) => taxPart(terms, bp, amount));
}

/** The service charge is taken on the price before tax, and is itself taxed. */
export function taxPart(
  { pricesIncludeTax, serviceOnTime, serviceChargeBp }: RentalSnapshot,
  bp: number,
  amount: number,
): RentalTaxPart {
  const serviceBp = serviceOnTime ? serviceChargeBp : 0;
  if (!pricesIncludeTax) {
    const service = applyPercentBp(amount, serviceBp, 'half_up');
    const tax = applyPercentBp(amount + service, bp, 'half_up');
    return { bp, amount, service, tax, total: amount + service + tax };
  }
  // With 11,000 at 1000 bp and a service charge of 500 bp, the base is 10,000 and the tax in it
  // 1,000; service adds 500 and its own tax 50, so the total is 11,550.
  const inner = extractInclusiveTax(amount, bp, 'half_up');
  const service = applyPercentBp(inner.base, serviceBp, 'half_up');
  const serviceTax = applyPercentBp(service, bp, 'half_up');
  return { bp, amount, service, tax: inner.tax + serviceTax, total: amount + service + serviceTax };
}
