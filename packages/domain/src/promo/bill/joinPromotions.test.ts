/*
 * Tries one more promotion on a bill that may already have some, and checks how much less the
 * guest pays, with the reason when it brings nothing. The helpers fill in a stored promotion's
 * other fields, so that the cases differ in kind, value and exclusivity, which decide what
 * joinPromotions keeps.
 */
import { expect, test } from 'vitest';
import { aContext, aLine } from '../engine/bill.fixture.ts';
import { tryPromotion } from './joinPromotions.ts';
import type { StoredPromotion } from './storedPromotion.ts';

const offer = (id: string, kind: string, value: object, more: Partial<StoredPromotion> = {}) => ({
  promotion: {
    id,
    kind,
    value: { ...value },
    scope: 'order',
    conditions: {},
    order_types: [],
    valid_from: null,
    valid_to: null,
    requires_member: false,
    requires_coupon_code: false,
    cap_exhausted: '' as const,
    is_exclusive: false,
    archived_at: null,
    created_at: '',
    ...more,
  },
});
const free = (id: string, ...items: string[]) =>
  offer(id, 'bxgy', { buy_qty: 1, get_qty: 1, get_discount_bp: 10_000, applies_to_item_ids: items });
const tenth = offer('tenth', 'percent_off', { percent: 10 });
const fifth = offer('fifth', 'percent_off', { percent: 20 });
const alone = (percent: number) => offer('alone', 'percent_off', { percent }, { is_exclusive: true });

/**
 * The bill comes to 100_000, so a tenth is 10_000, one latte free of two is 30_000 and one bun
 * free of two is 20_000.
 */
const lines = [
  aLine({ id: 'latte', unitGross: 30_000, qty: 2 }),
  aLine({ id: 'bun', unitGross: 20_000, qty: 2 }),
];

// The amount is the discount after joining minus the one before, so it can be negative: a tenth
// that pushes out a fifth gives 10_000 - 20_000. A tenth that joins a free cup sees only 70_000,
// hence 7_000.
test.each([
  ['nothing yet', [], tenth, 10_000, null],
  ['a free cup: the tenth is of what is left', [free('cups', 'latte')], tenth, 7_000, null],
  ['a free cup: a free bun too', [free('cups', 'latte')], free('buns', 'bun'), 20_000, null],
  [
    'a free cup: another offer for cups gives no more',
    [free('cups', 'latte')],
    free('more', 'latte'),
    0,
    'exclusive_rest_better',
  ],
  ['a tenth: a fifth takes its place', [tenth], fifth, 10_000, null],
  ['a fifth: a tenth would be less', [fifth], tenth, -10_000, 'exclusive_rest_better'],
  ['a tenth: one that stands alone, and is better', [tenth], alone(50), 40_000, null],
  ['one that stands alone: others would end it', [alone(50)], tenth, -40_000, 'exclusive_rest_better'],
] as const)('with %s', (_, given, next, amount, reason) => {
  expect(tryPromotion(lines, given, next, aContext())).toMatchObject({ amount, reason });
});
