/*
 * Checks the change in discount and the action that `addsNow` reports on a bill of one line with
 * two units, 20,000 in all.
 */
import { expect, test } from 'vitest';
import { addsNow } from './addsNow.ts';
import { aContext, aLine, aPromotion } from './bill.fixture.ts';

const promotions = [
  aPromotion({ id: 'ten' }),
  aPromotion({ id: 'five', value: { percent: 5 } }),
  aPromotion({ id: 'alone', value: { percent: 20 }, isExclusive: true }),
  aPromotion({
    id: 'free',
    kind: 'bxgy',
    value: { buy_qty: 1, get_qty: 1, get_discount_percent: 100 },
  }),
];

// With "free" and "ten" selected, one unit is free and 10 % of the other 10,000 gives 1,000.
// Putting "five" in place of "ten" gives 500, hence -500.
test.each([
  [[], 'ten', 2_000, 'add'],
  [['free'], 'ten', 1_000, 'add'],
  [['ten'], 'free', 9_000, 'add'],
  [['free', 'ten'], 'five', -500, 'replace'],
  [['ten'], 'alone', 4_000, 'alone'],
  [[], 'alone', 4_000, 'add'],
  [['ten'], 'ten', 2_000, 'add'],
  // An id whose promotion is gone counts as one on the bill.
  [['gone'], 'ten', 2_000, 'replace'],
  [['ten'], 'gone', 0, 'add'],
])('with %j selected, %s changes %i by "%s"', (selectedIds, id, amountGross, action) => {
  const input = { lines: [aLine({ qty: 2 })], promotions, selectedIds, ctx: aContext() };
  expect(addsNow(input, id)).toEqual({ amountGross, action });
});
