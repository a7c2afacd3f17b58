/*
 * Checks how a promotion's records are rebuilt when its net total changes: what is kept, where an
 * increase goes and how tax follows. Four fixed lines cover the order of placement, with an open
 * item and a fixed price among them. Random lines then go through two rebuilds, the second
 * starting from the records of the first, to check the limits that hold for any target.
 */
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { aLine } from '../engine/bill.fixture.ts';
import type { PromoUnit } from '../engine/types.ts';
import { reconcilePromoUnits } from './reconcilePromoUnits.ts';

const aUnit = (fields: Partial<PromoUnit> = {}): PromoUnit => ({
  lineId: 'tea',
  promotionId: 'promo',
  units: 1,
  discountNet: 1_000,
  discountGross: 1_000,
  free: false,
  ...fields,
});

const tea = aLine({ id: 'tea', qty: 2 });
const cake = aLine({ id: 'cake', unitGross: 30_000 });
const open = aLine({ id: 'open', itemId: '' });
/**
 * Dearer than the other lines together, so a discount that wrongly reached it would show in the
 * results.
 */
const table = aLine({ id: 'table', fixed: true, unitGross: 90_000 });

const summary = (units: readonly PromoUnit[]) =>
  units.map((unit) => [unit.lineId, unit.units, unit.discountNet]);

test('the same total keeps the records, none drops them', () => {
  const units = [aUnit(), aUnit({ promotionId: 'other' })];
  expect(reconcilePromoUnits(units, 'promo', 1_000, [tea])).toEqual([aUnit()]);
  expect(reconcilePromoUnits(units, 'promo', 0, [tea])).toEqual([]);
});

// For 55.000, the recorded unit of tea is filled to its price of 10.000, which leaves 45.000. The
// untouched cake takes 30.000, the second tea 10.000 and the open item the last 5.000. With a
// target of 99.000 there is room for 60.000 only, and the rest is dropped.
test.each<[string, PromoUnit[], number, unknown]>([
  [
    'shares a change by what each line had',
    [aUnit(), aUnit({ lineId: 'cake', discountNet: 3_000 })],
    2_000,
    [
      ['tea', 1, 500],
      ['cake', 1, 1_500],
    ],
  ],
  [
    'fills its units, then other items, then the rest of its lines, then open items',
    [aUnit()],
    55_000,
    [
      ['tea', 1, 10_000],
      ['cake', 1, 30_000],
      ['tea', 1, 10_000],
      ['open', 1, 5_000],
    ],
  ],
  [
    'never touches a fixed price and drops what has no room',
    [],
    99_000,
    [
      ['tea', 2, 20_000],
      ['cake', 1, 30_000],
      ['open', 1, 10_000],
    ],
  ],
  [
    'leaves what other promotions took',
    [aUnit({ promotionId: 'other', discountNet: 10_000, free: true })],
    99_000,
    [
      ['tea', 1, 10_000],
      ['cake', 1, 30_000],
      ['open', 1, 10_000],
    ],
  ],
])('%s', (_, units, target, expected) => {
  expect(summary(reconcilePromoUnits(units, 'promo', target, [tea, cake, open, table]))).toEqual(expected);
});

test('a free unit stays free only while it is discounted whole', () => {
  const free = aUnit({ discountNet: 10_000, discountGross: 10_000, free: true });
  expect(reconcilePromoUnits([free], 'promo', 9_999, [tea])[0]?.free).toBe(false);
  // The recorded unit takes 10.000 and stays free; the one rupiah over lies on the second unit as
  // a record of its own.
  expect(reconcilePromoUnits([free], 'promo', 10_001, [tea]).map((unit) => unit.free)).toEqual([true, false]);
});

const netOf = (units: readonly PromoUnit[]) => units.reduce((sum, unit) => sum + unit.discountNet, 0);

test('reaches the target within the lines, with their share of tax', () => {
  const amount = fc.integer({ min: 1, max: 40_000 });
  const line = fc.record({ net: amount, taxed: fc.boolean(), qty: fc.integer({ min: 1, max: 4 }) });
  fc.assert(
    fc.property(fc.array(line, { minLength: 1, maxLength: 5 }), amount, amount, (drawn, before, target) => {
      // Tax on a net of 1 to 4 rounds away, so some lines drawn as taxed have equal net and gross
      // and count as untaxed.
      const lines = drawn.map(({ net, taxed, qty }, index) =>
        aLine({ id: `${index}`, qty, lineNet: net, lineGross: taxed ? Math.round(net * 1.11) : net }),
      );
      const first = reconcilePromoUnits([], 'promo', before, lines);
      const result = reconcilePromoUnits(first, 'promo', target, lines);
      const room = lines.reduce((sum, { lineNet }) => sum + lineNet, 0);
      expect(netOf(first)).toBe(Math.min(before, room));
      // A higher target may fall short: the first run covers all units of a line it touches, so
      // what one line can't hold may find no uncovered unit on another.
      if (target <= before) expect(netOf(result)).toBe(Math.min(target, room));
      expect(netOf(result)).toBeLessThanOrEqual(target);
      for (const { id, lineNet, lineGross } of lines) {
        const own = result.filter((unit) => unit.lineId === id);
        expect(own.reduce((sum, unit) => sum + unit.discountNet, 0)).toBeLessThanOrEqual(lineNet);
        expect(own.reduce((sum, unit) => sum + unit.discountGross, 0)).toBeLessThanOrEqual(lineGross);
        for (const unit of own) expect(unit.discountGross).toBeGreaterThanOrEqual(unit.discountNet);
      }
    }),
  );
});
