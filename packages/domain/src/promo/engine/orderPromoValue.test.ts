/*
 * Pins down how a stored promotion value is read and what it takes off a subtotal. The first table
 * feeds raw values to the decoder, where null stands for a refused value; the second goes through
 * the discount function, which decodes first and then applies minimum, percentage or amount, and
 * cap.
 */
import { describe, expect, test } from 'vitest';
import { computeOrderPromoValueDiscount, decodeOrderPromoValue } from './orderPromoValue.ts';

describe('decoding', () => {
  // The later of two spellings wins, so AMOUNT_MINOR: 2 replaces 1. Unknown fields such as
  // percent_bp are passed over even with a wrong type.
  test.each([
    ['fixed_off', null, { amount_minor: 0, amount: 0 }],
    ['fixed_off', { Amount_Minor: 5_000, note: 'x', amount: null }, { amount_minor: 5_000, amount: 0 }],
    ['fixed_off', { amount_minor: 1, AMOUNT_MINOR: 2 }, { amount_minor: 2, amount: 0 }],
    ['percent_off', { percent: 2.5, percent_bp: 'x' }, { percent: 2.5, amount_minor: 0, max_off_minor: 0 }],
    ['fixed_off', { amount_minor: 5_000.5 }, null],
    ['fixed_off', { amount_minor: 2 ** 63 }, null],
    ['percent_off', { percent: '10' }, null],
    ['fixed_off', [], null],
    ['fixed_off', 'text', null],
    ['bxgy', {}, null],
    ['constructor', {}, null],
  ])('%s %j', (kind, value, decoded) => {
    expect(decodeOrderPromoValue(kind, value)).toEqual(decoded);
  });
});

describe('discount on a subtotal', () => {
  const spend = { min_subtotal: 100_000, amount_minor: 20_000 };

  // 250 is above 100 and so counts as basis points: 15,555 × 250 / 10,000 is 388.875, cut to 388.
  // An amount_minor of -1 still hides the amount of 20,000, since only 0 falls through to the next
  // field.
  test.each([
    ['percent_off', { percent: 10 }, 15_555, 1_555],
    ['percent_off', { percent: 250 }, 15_555, 388],
    ['percent_off', { percent: 8.2 }, 10_000, 820],
    ['percent_off', { percent: 50, max_off_minor: 3_000 }, 10_000, 3_000],
    ['percent_off', { amount_minor: 500 }, 10_000, 0],
    ['percent_off', { percent: 10 }, 0, 0],
    ['fixed_off', { amount: 20_000 }, 15_000, 15_000],
    ['fixed_off', { amount_minor: -1, amount: 20_000 }, 15_000, 0],
    ['threshold_spend', spend, 99_999, 0],
    ['threshold_spend', spend, 100_000, 20_000],
    ['threshold_spend', { ...spend, max_off_minor: 15_000 }, 100_000, 15_000],
    ['threshold_spend', { ...spend, percent: 5 }, 100_000, 5_000],
    ['threshold_spend', { min_subtotal: 1, discount_amount: 700 }, 100_000, 700],
    ['play_pay', { amount_minor: 500 }, 10_000, 0],
  ])('%s %j on %i gives %i', (kind, value, subtotal, discount) => {
    expect(computeOrderPromoValueDiscount(kind, value, subtotal)).toBe(discount);
  });
});
