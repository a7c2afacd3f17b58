/*
 * Compares two prices of the same session and returns what changed, by tax rate and by prepaid
 * lot. All the changes are gathered first and checked for their direction before anything is
 * summed or returned, so a refused change yields an error and no partial result.
 */
import { RentalPriceError, type RentalPriceResult, type RentalTaxPart } from '../types.ts';

/** How the money and the prepaid minutes of a session's time changed between two prices. */
export interface RentalTimeAdjustment {
  amountDelta: number;
  serviceDelta: number;
  totalDelta: number;
  taxes: { code: 'PAJAK_HIBURAN'; bp: number; amountDelta: number }[];
  byBp: { bp: number; baseDelta: number; serviceDelta: number; taxDelta: number }[];
  kuotaDelta: { lotId: string; minutesDelta: number; valueDelta: number }[];
}

type TimeMoney = Pick<RentalPriceResult, 'openByBp' | 'kuotaUsed'>;

/** The difference of two prices, which must go one way only: down, or up where the caller allows it. */
export function rentalTimeAdjust(
  before: TimeMoney,
  after: TimeMoney,
  { allowRaise }: { allowRaise?: boolean } = {},
): RentalTimeAdjustment {
  // Takes the rates of both prices, as a move to another unit can add or remove one. A rate
  // missing on one side counts as zero there.
  const rates = new Set([...before.openByBp, ...after.openByBp].map(({ bp }) => bp));
  const parts = [...rates]
    .sort((a, b) => a - b)
    .map((bp) => {
      // Reads the first entry of a rate, so each price should hold one entry per rate.
      const delta = (field: keyof RentalTaxPart) =>
        (after.openByBp.find((part) => part.bp === bp)?.[field] ?? 0) -
        (before.openByBp.find((part) => part.bp === bp)?.[field] ?? 0);
      return {
        bp,
        amount: delta('amount'),
        service: delta('service'),
        tax: delta('tax'),
        total: delta('total'),
      };
    });

  // A lot that only the old price used gives back all its minutes and value; one that only the new
  // price uses counts as a rise.
  const lotIds = new Set([...before.kuotaUsed, ...after.kuotaUsed].map(({ lotId }) => lotId));
  const lots = [...lotIds].map((lotId) => {
    const delta = (field: 'minutes' | 'value') =>
      (after.kuotaUsed.find((lot) => lot.lotId === lotId)?.[field] ?? 0) -
      (before.kuotaUsed.find((lot) => lot.lotId === lotId)?.[field] ?? 0);
    return { lotId, minutesDelta: delta('minutes'), valueDelta: delta('value') };
  });

  // Checks single parts and not their sums: -5_000 at one rate and +5_000 at another would add up
  // to zero and hide a change both ways.
  checkOneWay(
    [
      ...parts.flatMap(({ amount, service, tax, total }) => [amount, service, tax, total]),
      ...lots.flatMap(({ minutesDelta, valueDelta }) => [minutesDelta, valueDelta]),
    ],
    allowRaise === true,
  );
  const sum = (field: 'amount' | 'service' | 'total') =>
    parts.reduce((total, part) => total + part[field], 0);
  // The lists leave out what didn't change, so two equal prices give zero sums and empty lists.
  return {
    amountDelta: sum('amount'),
    serviceDelta: sum('service'),
    totalDelta: sum('total'),
    taxes: parts
      .filter(({ tax }) => tax !== 0)
      .map(({ bp, tax }) => ({ code: 'PAJAK_HIBURAN', bp, amountDelta: tax })),
    byBp: parts
      .filter(({ amount, service, tax }) => amount !== 0 || service !== 0 || tax !== 0)
      .map(({ bp, amount, service, tax }) => ({
        bp,
        baseDelta: amount,
        serviceDelta: service,
        taxDelta: tax,
      })),
    kuotaDelta: lots.filter(({ minutesDelta, valueDelta }) => minutesDelta !== 0 || valueDelta !== 0),
  };
}

/**
 * Mixed signs are refused first, so `allowRaise` doesn't let them through. Zeros count as neither
 * direction.
 */
export function checkOneWay(deltas: readonly number[], allowRaise: boolean): void {
  const rises = deltas.some((delta) => delta > 0);
  if (rises && deltas.some((delta) => delta < 0)) throw new RentalPriceError('adjust_mixed_sign');
  if (rises && !allowRaise) throw new RentalPriceError('adjust_not_negative');
}
