/*
 * Table tests for discounts given by hand: where a limit is crossed, how it survives storage,
 * which gate a discount meets, and what presets and typed values take off. The functions are
 * called directly, so each row stands alone.
 */
import { expect, test } from 'vitest';
import {
  type DiscountLimitPct,
  isOverDiscountLimit,
  manualDiscountGate,
  readDiscountLimit,
  storedDiscountLimit,
} from './discountLimit.ts';
import { computeManualAmount, computePresetDiscount } from './presetDiscount.ts';

// The limit itself still passes: 20% of 100_000 is 20_000, and one more is over. "all" allows 0.
test.each<[number, DiscountLimitPct, boolean]>([
  [20_000, 20, false],
  [20_001, 20, true],
  [1, 'all', true],
  [0, 'all', false],
  [100_000, null, false],
])('%i off 100.000 under a limit of %s: over it %j', (amount, limit, isOver) => {
  expect(isOverDiscountLimit(amount, 100_000, limit)).toBe(isOver);
});

// 10 and "all" are both stored as 10 percent, so only the flag tells them apart.
test.each<DiscountLimitPct>([10, 25, 'all', null])('a limit of %s is read as it was stored', (limit) => {
  expect(readDiscountLimit(storedDiscountLimit(limit))).toBe(limit);
});

test.each([
  [15_000, false, false, 'free'],
  [25_000, true, false, 'free'],
  [25_000, false, true, 'pin'],
  [25_000, false, false, 'blocked'],
])('%i off 100.000 at 20%%, alone %j, with a PIN %j: %s', (amount, canOutright, needsPin, gate) => {
  expect(manualDiscountGate({ amount, base: 100_000, limitPct: 20, canOutright, needsPin })).toBe(gate);
});

// Fractions are dropped, as in 1_234 for 10% of 12_345, and a maximum of 0 counts as none.
test.each([
  ['percent', '10', null, 12_345, 1_234],
  ['percent', '10', 1_000, 50_000, 1_000],
  ['percent', '10', 0, 50_000, 5_000],
  ['percent', '12.5', null, 10_001, 1_250],
  ['percent', '150', null, 10_000, 0],
  ['amount', '20000', null, 8_000, 8_000],
  ['amount', 'x', null, 8_000, 0],
  ['amount', '500', null, 0, 0],
])('a preset of %s %s, at most %j, takes off %i: %i', (kind, value, max_discount_minor, base, amount) => {
  expect(computePresetDiscount({ kind, value, max_discount_minor }, base)).toBe(amount);
});

// A typed 150% takes the whole bill, where a preset of 150% takes nothing.
test.each([
  ['percent', 150, 8_000],
  ['nominal', 25_000, 8_000],
  ['nominal', -1, 0],
  ['percent', Number.NaN, 0],
])('%s %d typed on 8.000 gives %i', (mode, value, amount) => {
  expect(computeManualAmount(mode, value, 8_000)).toBe(amount);
});
