/*
 * Pins the totals that `computeOrderTotals` gives for a few worked bills, then checks on random
 * orders that the parts of a bill reconcile. `totalsOf` starts from an empty order with no
 * service, tip, discount or rounding, so each worked case spells out just what it depends on.
 * Rates are basis points: 1_100 is 11%.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import type { OrderLineInput, TaxRule } from './lineTotals.ts';
import { computeOrderTotals, type OrderInput } from './preorderTotals.ts';

const ppn: TaxRule = { code: 'PPN', bp: 1_100, isInclusive: false };
const pb1: TaxRule = { code: 'PB1', bp: 1_000, isInclusive: false };
const aLine = (unitPrice: number, taxRule: TaxRule | null = null): OrderLineInput => ({
  unitPrice,
  quantity: 1,
  lineDiscount: 0,
  taxRule,
});
const totalsOf = (order: Partial<OrderInput>) =>
  computeOrderTotals({
    lines: [],
    rounding: 'half_up',
    serviceChargeBp: 0,
    stackingMode: 'parallel',
    ppnOnServiceCharge: false,
    tipAmount: 0,
    orderDiscountAmount: 0,
    roundingStrategy: 'none',
    ...order,
  });

test('adds service, tip and taxes, takes the discount off and rounds last', () => {
  // The inclusive 11_100 splits into 10_000 and 1_100 of tax, the exclusive 10_000 gains 1_000.
  // With 5% service on the subtotal of 20_000 that makes 20_000 + 2_100 + 1_000 + 2_000 - 1_055 =
  // 24_045, which rounds to 24_000.
  const totals = totalsOf({
    lines: [aLine(11_100, { ...ppn, isInclusive: true }), aLine(10_000, pb1)],
    serviceChargeBp: 500,
    tipAmount: 2_000,
    orderDiscountAmount: 1_055,
    roundingStrategy: 'nearest_100',
  });
  expect(totals).toMatchObject({
    subtotal: 20_000,
    taxTotal: 2_100,
    serviceChargeTotal: 1_000,
    discountTotal: 1_055,
    roundingAdjustment: -45,
    grandTotal: 24_000,
  });
});

describe('taxes on the service charge', () => {
  test('the first PB1 line carries all of its PB1', () => {
    // Service is 5% of 100_000, so 5_000, and its 10% PB1 is 500. Only the first PB1 line goes
    // from 3_000 to 3_500; the PPN line before it is passed over.
    const lines = [aLine(40_000, ppn), aLine(30_000, pb1), aLine(30_000, pb1)];
    const order = { lines, serviceChargeBp: 500 };
    expect(totalsOf({ ...order, stackingMode: 'stacked' }).lines.map((line) => line.tax)).toEqual([
      4_400, 3_500, 3_000,
    ]);
    expect(totalsOf(order).taxTotal).toBe(10_400);
  });

  test('each PPN line carries its own part', () => {
    // Each part is rounded twice: 5% of 33_333 gives 1_667 and 11% of that 183, while 66_667 gives
    // 3_333 and then 367.
    const lines = [aLine(33_333, ppn), aLine(66_667, ppn)];
    const plain = totalsOf({ lines, serviceChargeBp: 500 });
    const taxed = totalsOf({ lines, serviceChargeBp: 500, ppnOnServiceCharge: true });
    expect(taxed.lines.map((line, index) => line.tax - plain.lines[index]!.tax)).toEqual([183, 367]);
    expect(taxed.grandTotal - plain.grandTotal).toBe(550);
  });
});

test('a discount above the bill makes it free', () => {
  expect(totalsOf({ lines: [aLine(10_000)], orderDiscountAmount: 15_000 }).grandTotal).toBe(0);
});

test('the parts of a bill always add up to its total', () => {
  const amount = fc.integer({ min: 0, max: 10_000_000 });
  const taxRule = fc.record({
    code: fc.constantFrom('PB1' as const, 'PPN' as const, 'PAJAK_HIBURAN' as const),
    bp: fc.integer({ min: 0, max: 4_000 }),
    isInclusive: fc.boolean(),
  });
  // Fractional quantities and line discounts larger than the line are drawn on purpose, as they
  // are where rounding and negative amounts could creep in.
  const line = fc.record({
    unitPrice: amount,
    quantity: fc.oneof(fc.integer({ min: 0, max: 50 }), fc.double({ min: 0, max: 50, noNaN: true })),
    lineDiscount: amount,
    taxRule: fc.option(taxRule),
  });
  const order = fc.record({
    lines: fc.array(line),
    rounding: fc.constantFrom('half_up' as const, 'truncate' as const),
    serviceChargeBp: fc.integer({ min: 0, max: 2_000 }),
    stackingMode: fc.constantFrom('stacked' as const, 'parallel' as const),
    ppnOnServiceCharge: fc.boolean(),
    tipAmount: amount,
    orderDiscountAmount: amount,
    roundingStrategy: fc.constantFrom('none' as const, 'nearest_100' as const, 'nearest_500' as const),
  });
  fc.assert(
    fc.property(order, (input) => {
      const totals = computeOrderTotals(input);
      const { subtotal, taxTotal, serviceChargeTotal, tipAmount, discountTotal } = totals;
      const before = subtotal + taxTotal + serviceChargeTotal + tipAmount - discountTotal;
      // Taking the adjustment off again gives the bill before rounding, which is 0 when the
      // discount exceeds everything else.
      expect(totals.grandTotal - totals.roundingAdjustment).toBe(Math.max(0, before));
      for (const { base, tax, total } of totals.lines) {
        // Holds after tax on service too, because that tax is added to `tax` and `total` alike and
        // leaves `base` alone.
        expect(base + tax).toBe(total);
        expect(Math.min(base, tax)).toBeGreaterThanOrEqual(0);
      }
    }),
  );
});
