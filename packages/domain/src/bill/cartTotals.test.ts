/*
 * Checks computeCartTotals on bills worked out by hand, then on random ones where just the
 * relations between the sums are known. The small builders line and cafe make the bill and its tax
 * rules, with overrides for what a case is about. Between them the tests cover tax inside and on
 * top of prices, service charge, discounts, fixed-price lines and rounding.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { applyPercentBp } from '../money/percent.ts';
import type { BillLineFacts } from './billLine.ts';
import { computeCartTotals, type TaxContext } from './cartTotals.ts';
import { guestSums } from './guestSums.ts';

/**
 * The id comes from price and quantity, so two equal lines would share one entry in the totals'
 * maps by id; tests that read those maps give ids of their own.
 */
const line = (price: number, qty = 1, more: Partial<BillLineFacts> = {}): BillLineFacts => ({
  id: `${price}-${qty}`,
  price,
  qty,
  ...more,
});

/**
 * By default 10 % PB1 on top of the price, with no service charge and no rounding. The overrides
 * are spread last, so they replace any of these defaults.
 */
const cafe = (more: Partial<TaxContext> & { service?: number; inclusive?: boolean } = {}): TaxContext => ({
  rulesForLine: () => [{ tax_code: 'PB1', rate: 0.1 }],
  inclusiveForLine: () => more.inclusive ?? false,
  stackingMode: 'parallel',
  ...(more.service
    ? {
        serviceChargeOpts: {
          rateBp: more.service,
          // Every line takes part in the percentage, and none brings a fixed service amount.
          appliesToLine: () => true,
          fixedServiceForLine: () => undefined,
        },
      }
    : undefined),
  ...more,
});

/**
 * Comes to 88_000. Service of 5 % is 4_400 and PB1 is 8_800, together 101_200; stacked, PB1 is
 * taken on 92_400 instead, which gives 9_240 and 101_640, rounded to 101_600.
 */
const lattesAndCroissant = [line(33_000, 2), line(22_000)];
const to100 = { outletRounding: 'nearest_100' } as const;

// Discounts go in gross and come out without tax: 5_500 off 55_000 leaves 49_500, which is 45_000
// and 4_500 tax, so manualDiscount reads 5_000. Rounding leaves total as it is: 78_500 with 7_850
// tax stays 86_350, and totalRounded becomes 86_500.
test.each([
  [
    'service and PB1 side by side',
    lattesAndCroissant,
    cafe({ service: 500, ...to100 }),
    {},
    { total: 101_200 },
  ],
  [
    'PB1 on the service charge too',
    lattesAndCroissant,
    cafe({ service: 500, stackingMode: 'stacked', ...to100 }),
    {},
    { total: 101_640, totalRounded: 101_600, taxTotal: 9_240 },
  ],
  [
    'tax inside the price',
    [line(27_500, 2)],
    cafe({ inclusive: true }),
    {},
    { subtotal: 50_000, taxTotal: 5_000, total: 55_000, taxOnTop: false },
  ],
  [
    'a discount on prices that hold their tax',
    [line(27_500, 2)],
    cafe({ inclusive: true }),
    { manualDiscount: 5_500 },
    { manualDiscount: 5_000, taxTotal: 4_500, total: 49_500 },
  ],
  [
    'a discount lowers the tax',
    [line(100_000)],
    cafe(),
    { manualDiscount: 5_000 },
    { taxTotal: 9_500, total: 104_500 },
  ],
  [
    'rounding to 500',
    [line(78_500)],
    cafe({ outletRounding: 'nearest_500' }),
    {},
    { total: 86_350, totalRounded: 86_500, roundingStep: 500 },
  ],
  [
    'a discount above the bill',
    [line(10_000)],
    cafe(),
    { manualDiscount: 99_000 },
    { total: 0, manualDiscount: 10_000 },
  ],
])('%s', (_, lines, context, charges, expected) => {
  // Compares just the fields that a case names.
  expect(computeCartTotals(lines, context, charges)).toMatchObject(expected);
});

test('leaves lines with a fixed price out of every discount', () => {
  // Played time has a fixed price, so its weight for the bill's discount is 0 and its promotion of
  // 10_000 is ignored. The 80_000 asked for is cut to the 50_000 of the tea, which bears it all.
  const time = line(50_000, 1, { id: 'time', lineKind: 'time' });
  const totals = computeCartTotals([time, line(50_000, 1, { id: 'tea' })], cafe(), {
    manualDiscount: 80_000,
    promoDiscountById: new Map([['time', 10_000]]),
  });
  expect(totals.discountBase).toBe(50_000);
  expect(totals.lineDiscountById.get('time')).toBe(0);
  expect(totals.lineDiscountById.get('tea')).toBe(50_000);
});

/** Whoever reads 100.000 and 5 % service expects to pay 105.000. */
test.each([100_000, 85_000, 33_333, 17_500, 999])(
  'a service charge is that part of a price of %i that holds its tax',
  (price) => {
    const context = cafe({ inclusive: true, rulesForLine: () => [{ tax_code: 'PPN', rate: 0.11 }] });
    // Borrowed from a second context so that ppnOnService can be added to it below.
    const service = cafe({ service: 500 }).serviceChargeOpts!;
    for (const lines of [[line(price)], [line(price, 2), line(12_500), line(7_000, 3)]]) {
      const prices = lines.reduce((sum, one) => sum + one.price * one.qty, 0);
      const { total } = computeCartTotals(lines, {
        ...context,
        serviceChargeOpts: { ...service, ppnOnService: true },
      });
      // The tax on service is whatever is left of 5 % of the full prices after the net service
      // charge, so the two add up exactly, however the net part was rounded. Three lines of
      // differing price show that this holds for the sum and not just for one line.
      expect(total).toBe(prices + applyPercentBp(prices, 500));
    }
  },
);

test('adds up on any bill', () => {
  // Quantities are whole pieces or thousandths up to 5, so line totals have to be rounded. Without
  // a qtyUnitLabel even the fractional lines may take their own discount.
  const anyLine = fc.record({
    price: fc.integer({ min: 0, max: 2_000_000 }),
    qty: fc.oneof(
      fc.integer({ min: 1, max: 40 }),
      fc.integer({ min: 1, max: 5_000 }).map((grams) => grams / 1000),
    ),
    lineDiscount: fc.option(fc.integer({ min: 0, max: 100_000 }), { nil: undefined }),
  });
  fc.assert(
    fc.property(
      fc.array(anyLine, { maxLength: 12 }),
      fc.record({
        service: fc.constantFrom(0, 500, 750),
        inclusive: fc.boolean(),
        stackingMode: fc.constantFrom('stacked' as const, 'parallel' as const),
      }),
      fc.record({
        manualDiscount: fc.integer({ min: 0, max: 3_000_000 }),
        tip: fc.integer({ min: 0, max: 50_000 }),
      }),
      (facts, rules, charges) => {
        // Ids by position keep equal lines apart; otherwise lineNetById would hold fewer entries
        // than the bill has lines and its sum would fall short.
        const lines = facts.map((fact, at) => ({ id: String(at), ...fact }));
        const t = computeCartTotals(lines, cafe(rules), charges);
        // There is no extra charge in these bills, or it would have to be added here.
        expect(t.total).toBe(t.subtotal - t.discount + t.taxTotal + t.serviceCharge + t.tip);
        expect(t.discount).toBe(t.diskon + t.manualDiscount + t.lineDiscount);
        expect([...t.lineNetById.values()].reduce((sum, net) => sum + net, 0)).toBe(t.subtotal);
        expect(
          Math.min(t.diskon, t.manualDiscount, t.lineDiscount, t.taxTotal, t.total),
        ).toBeGreaterThanOrEqual(0);
        // Guests find on the paper what the cashier typed.
        const typed = Math.min(charges.manualDiscount, t.discountBase);
        // The discount typed is gross, while t.manualDiscount is without tax, so on inclusive
        // prices the two differ.
        expect(guestSums(t).discount).toBe(typed);
      },
    ),
  );
});
