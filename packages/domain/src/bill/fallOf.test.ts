/*
 * Checks that fallOf splits a bill among guests without losing or adding a rupiah. Random prices,
 * one for each guest, are totalled by computeCartTotals, and the guests' sums must add up to those
 * of the whole bill.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { computeCartTotals, type TaxContext } from './cartTotals.ts';
import { fallOf } from './fallOf.ts';

/**
 * Stacked tax, service and rounding to 500 together make separate bills drift: two guests at 1_000
 * owe 1_155 each, rounded 1_000, but 2_310 together, rounded 2_500.
 */
const context = (inclusive: boolean): TaxContext => ({
  rulesForLine: () => [{ tax_code: 'PB1', rate: 0.1 }],
  inclusiveForLine: () => inclusive,
  stackingMode: 'stacked',
  serviceChargeOpts: { rateBp: 500, appliesToLine: () => true, fixedServiceForLine: () => undefined },
  outletRounding: 'nearest_500',
});

test('guests who pay one after the other pay together each sum that the bill had, to the rupiah', () => {
  const prices = fc.array(fc.integer({ min: 1_000, max: 90_000 }), { minLength: 2, maxLength: 8 });
  fc.assert(
    fc.property(prices, fc.boolean(), (all, inclusive) => {
      const totalsOf = (some: readonly number[]) =>
        computeCartTotals(
          some.map((price, at) => ({ id: `${at}`, price, qty: 1 })),
          context(inclusive),
        );
      // Each guest is worked out from the bill before paying, the bill that remains and the own
      // price alone; for the last guest the remaining bill is empty.
      const guests = all.map((price, at) =>
        fallOf(totalsOf(all.slice(at)), totalsOf(all.slice(at + 1)), totalsOf([price])),
      );
      const whole = totalsOf(all);
      for (const name of ['subtotal', 'taxTotal', 'serviceCharge', 'total', 'totalRounded'] as const)
        expect([name, guests.reduce((sum, guest) => sum + guest[name], 0)]).toEqual([name, whole[name]]);
    }),
  );
});
