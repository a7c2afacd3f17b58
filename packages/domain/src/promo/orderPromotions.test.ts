/*
 * Pins down how promotions are picked for an order and what one of them takes off a subtotal. A
 * mixed list goes through the selection, and a table runs single promotions through the
 * calculation at and beyond their limits.
 */
import { expect, test } from 'vitest';
import { computeOrderDiscount, type OrderPromotion, selectActivePromotions } from './orderPromotions.ts';

const anOrderPromotion = (fields: Partial<OrderPromotion> = {}): OrderPromotion => ({
  kind: 'percent_off',
  value: {},
  priority: 0,
  isExclusive: false,
  ...fields,
});

test('promotions apply by priority until one stands alone', () => {
  // The 7 is dropped for its scope before its exclusivity could end the list. The exclusive 5 then
  // ends it, so the 1 is left out.
  const promotions = [
    anOrderPromotion({ priority: 5, isExclusive: true }),
    anOrderPromotion({ priority: 9 }),
    anOrderPromotion({ priority: 1 }),
    anOrderPromotion({ priority: 7, isExclusive: true, scope: 'rental_time' }),
  ];
  expect(selectActivePromotions(promotions).map((promotion) => promotion.priority)).toEqual([9, 5]);
});

// Ten percent of 15.555 is 1.555 and a half, and the half is dropped.
test.each([
  ['percent_off', { percent: 10 }, 15_555, 1_555],
  ['percent_off', { percent: 8.2 }, 10_000, 820],
  ['percent_off', { percent: 150 }, 10_000, 10_000],
  ['fixed_off', { amount: 20_000 }, 15_000, 15_000],
  ['fixed_off', { amount: -5 }, 15_000, 0],
  ['threshold_spend', { minSubtotal: 100_000, discountAmount: 20_000 }, 99_999, 0],
  ['threshold_spend', { minSubtotal: 100_000, discountAmount: 20_000 }, 100_000, 20_000],
  ['percent_off', { percent: 10 }, -500, 0],
  ['bxgy', {}, 10_000, null],
])('%s %j on %i gives %s', (kind, value, subtotal, discount) => {
  expect(computeOrderDiscount(anOrderPromotion({ kind, value }), subtotal)).toBe(discount);
});
