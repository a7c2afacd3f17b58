/*
 * Checks how a refund's share of a line's net, tax and service is cut, and that successive refunds
 * of one line return exactly what was paid. `refundAll` plays such a series, feeding the sums of
 * earlier slices into the next call as a caller has to.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import { refundLineNet, refundLineService, refundServiceRemainder, refundSlice } from './refundLine.ts';

const UNIT = 1_000_000;
const aLine = {
  lineNet: 10_000,
  lineTax: 1_100,
  lineService: 500,
  lineQtyMicro: 3 * UNIT,
  alreadyQtyMicro: 0,
  refundQtyMicro: UNIT,
  priorNet: 0,
  priorTax: 0,
  priorService: 0,
};

/** Refunds a line in the given quantities, one after the other. */
function refundAll(line: { lineNet: number; lineTax: number; lineService: number }, quantities: number[]) {
  // The line holds exactly the refunded quantities, so the final refund closes it and returns the
  // rest.
  const lineQtyMicro = quantities.reduce((sum, quantity) => sum + quantity, 0);
  const prior = { alreadyQtyMicro: 0, priorNet: 0, priorTax: 0, priorService: 0 };
  return quantities.map((refundQtyMicro) => {
    const slice = refundSlice({ ...line, ...prior, lineQtyMicro, refundQtyMicro });
    prior.alreadyQtyMicro += refundQtyMicro;
    prior.priorNet += slice.net;
    prior.priorTax += slice.tax;
    prior.priorService += slice.service;
    return slice;
  });
}

describe('refundSlice', () => {
  test('cuts net and tax as one amount', () => {
    // A third of 11_100 is 3_700 and a third of the tax is 366, which leaves 3_334 as net. Cut on
    // its own, the net would be 3_333 and a unit of money would be missing.
    expect(refundSlice(aLine)).toEqual({ net: 3_334, tax: 366, service: 166, last: false });
  });

  test('nothing for no quantity, even on a line refunded whole', () => {
    const none = { net: 0, tax: 0, service: 0, last: false };
    // With 3 of 3 units already refunded, a quantity of 0 would pass as the closing slice and
    // return all the money left, so it has to be caught earlier.
    expect(refundSlice({ ...aLine, alreadyQtyMicro: 3 * UNIT, refundQtyMicro: 0 })).toEqual(none);
  });

  test('a hundred single refunds give back what was paid', () => {
    // Each slice is 100, split into 91 net and 9 tax. After 98 of them only 83 net is left, so the
    // 99th gives 83, and the last gives no net but the remaining 108 of tax.
    const slices = refundAll({ lineNet: 9_001, lineTax: 999, lineService: 0 }, Array(100).fill(UNIT));
    expect(slices.reduce((sum, { net, tax }) => sum + net + tax, 0)).toBe(10_000);
  });

  test('refunds of a line always add up to the line', () => {
    const amount = fc.integer({ min: 0, max: 1e10 });
    const line = fc.record({ lineNet: amount, lineTax: amount, lineService: amount });
    // Quantities start at 1 because a line of no quantity refunds nothing and could not add up.
    const quantities = fc.array(fc.integer({ min: 1, max: 50 * UNIT }), { minLength: 1, maxLength: 60 });
    fc.assert(
      fc.property(line, quantities, (paid, parts) => {
        const slices = refundAll(paid, parts);
        const sum = (of: 'net' | 'tax' | 'service') => slices.reduce((total, slice) => total + slice[of], 0);
        expect([sum('net'), sum('tax'), sum('service')]).toEqual([
          paid.lineNet,
          paid.lineTax,
          paid.lineService,
        ]);
        expect(
          Math.min(...slices.flatMap(({ net, tax, service }) => [net, tax, service])),
        ).toBeGreaterThanOrEqual(0);
      }),
    );
  });
});

test.each([
  ['still holds its tax', 11_100, true, 10_000],
  ['is net already', 10_000, true, 10_000],
  ['never held the tax', 11_100, false, 11_100],
])('the net of a line whose subtotal %s', (_, lineSubtotal, taxInclusive, net) => {
  // Only a tax-inclusive subtotal that reaches the gross of 11_100 has the tax of 1_100 taken off.
  expect(refundLineNet({ lineSubtotal, lineTax: 1_100, taxInclusive, lineGross: 11_100 })).toBe(net);
});

test.each([
  [10_000, 30_000, 1_000, 333],
  [-10_000, 30_000, 1_000, -333],
  [10_000, 0, 1_000, 0],
  [10_000, 30_000, 0, 0],
])('a line of %i among %i has its part of %i service', (lineNet, itemSubtotal, itemService, service) => {
  // A negative line is cut toward zero as well, to -333 and not -334. An item subtotal of 0 gives
  // 0 instead of a division by it.
  expect(refundLineService({ lineNet, itemSubtotal, itemService })).toBe(service);
});

test.each([
  [true, 332, 2],
  [true, 340, 0],
  [false, 332, 0],
])('service left over (closes: %s, %i now)', (closes, thisService, remainder) => {
  // 1_000 - 666 - 332 leaves 2; with 340 the parts exceed the charge by 6, and the result stops at
  // 0.
  const refund = { closes, itemService: 1_000, priorService: 666, thisService };
  expect(refundServiceRemainder(refund)).toBe(remainder);
});
