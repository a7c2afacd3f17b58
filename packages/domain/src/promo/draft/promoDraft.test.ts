/*
 * Checks that drafts, their validation and their stored values agree with one another. Complete
 * drafts go all the way round, from fields to value and back, while incomplete ones must both name
 * their errors and build nothing. Further tables cover values in older forms, limits that belong
 * to an amount, and what saving keeps of the earlier value. A new field in the draft or the rule
 * usually has to pass through the round trip here.
 */
import { describe, expect, test } from 'vitest';
import type { PromotionValue } from '../engine/types.ts';
import { buildValue } from './buildValue.ts';
import { draftFromPromotion } from './draftFromPromotion.ts';
import { emptyDraft, type PromoDraft } from './promoDraft.ts';
import { validateDraft, validateRentalDraft } from './validateDraft.ts';
import { withStoredExtras } from './withStoredExtras.ts';

/**
 * The name is filled in so that validation complains only about what a row is testing.
 */
const aDraft = (kind: string, fields: Partial<PromoDraft> = {}): PromoDraft => ({
  ...emptyDraft(kind),
  name: 'Promo',
  ...fields,
});

const stored = (kind: string, value: unknown) => draftFromPromotion({ kind, value, name: 'Promo' });

describe('a complete draft makes a value, and the value reads back as the draft', () => {
  const tea = { itemId: 'tea', qty: 1 };

  // Fields are given only where they differ from the empty draft, but they have to be exactly what
  // reading back yields. That is why fixed_off sets thresholdMode to "amount", which the reader
  // derives from the amount, and why the threshold row with a limit needs storedMaxOffRp as well.
  test.each<[string, Partial<PromoDraft>, PromotionValue]>([
    ['percent_off', { percent: '8.2', maxOffRp: '50.000' }, { percent: 8.2, max_off_minor: 50_000 }],
    ['fixed_off', { amountRp: '20.000', thresholdMode: 'amount' }, { amount_minor: 20_000 }],
    [
      'threshold_spend',
      { minSubtotalRp: '100.000', percent: '5', maxOffRp: '10.000' },
      { min_subtotal: 100_000, percent: 5, max_off_minor: 10_000 },
    ],
    [
      'threshold_spend',
      {
        minSubtotalRp: '100.000',
        thresholdMode: 'amount',
        amountRp: '20.000',
        maxOffRp: '15.000',
        storedMaxOffRp: '15.000',
      },
      { min_subtotal: 100_000, amount_minor: 20_000, max_off_minor: 15_000 },
    ],
    [
      'bxgy',
      { buyQty: 2, products: [tea] },
      {
        buy_qty: 2,
        get_qty: 1,
        get_discount_bp: 10_000,
        get_discount_percent: 100,
        applies_to_item_ids: ['tea'],
      },
    ],
    [
      'bxgy',
      { partial: true, partialPercent: '12.5', productScope: 'all', select: 'last' },
      { buy_qty: 1, get_qty: 1, get_discount_bp: 1_250, get_discount_percent: 12.5, select: 'last' },
    ],
    [
      'bundle_price',
      { products: [{ itemId: 'cake', qty: 3 }, tea], bundlePriceRp: '13.000' },
      { item_ids: ['cake', 'cake', 'cake', 'tea'], bundled_price: 13_000 },
    ],
    ['play_pay', { playMin: 15, payMin: 0 }, { play_minutes: 15, pay_minutes: 0, repeat: false }],
  ])('%s %j', (kind, fields, value) => {
    // Reading a stored promotion marks its name as touched, so the draft to compare with must be
    // marked too.
    const draft = aDraft(kind, { nameTouched: true, ...fields });
    expect([...validateDraft(draft)]).toEqual([]);
    expect(buildValue(draft)).toEqual(value);
    expect(stored(kind, value)).toEqual(draft);
  });
});

// Each row lists its errors in the order validation reports them. Several sit just past a bound:
// 14 and 1_441 minutes of play, 100.01 percent, or 180 paid minutes against the default 180
// played. A partial discount of 100 is refused because it would be no partial one.
test.each<[string, Partial<PromoDraft>, string[]]>([
  ['percent_off', { name: ' ', percent: '0' }, ['name', 'percent']],
  ['percent_off', { percent: '100.01' }, ['percent']],
  ['percent_off', { percent: '1.234' }, ['percent']],
  ['fixed_off', { amountRp: 'x' }, ['amount']],
  ['threshold_spend', {}, ['percent', 'minSubtotal']],
  ['threshold_spend', { thresholdMode: 'amount', percent: '5' }, ['amount', 'minSubtotal']],
  ['play_pay', { playMin: 14, payMin: 0 }, ['playPay']],
  ['play_pay', { playMin: 1_441 }, ['playPay']],
  ['play_pay', { payMin: 180 }, ['playPay']],
  ['bxgy', { partial: true, partialPercent: '100' }, ['partial', 'products']],
  ['bundle_price', { products: [{ itemId: 'tea', qty: 1 }] }, ['bundleItems', 'bundlePrice']],
])('%s %j misses %j', (kind, fields, errors) => {
  const draft = aDraft(kind, fields);
  expect([...validateDraft(draft)]).toEqual(errors);
  // The two checks are written separately, so this keeps them in step: whatever validation rejects
  // must not build either.
  expect(buildValue(draft)).toBeNull();
});

test('a rental promotion needs a fitting kind and something to cover', () => {
  const rental = (kind: string, fields: Partial<PromoDraft> = {}) => [
    ...validateRentalDraft({ ...emptyDraft(kind, 'rental_time'), ...fields }),
  ];
  // The empty play_pay draft passes as it is, with its default minutes and a target of "all".
  expect(rental('play_pay')).toEqual([]);
  // Two errors at once: rental time can't have bxgy, and a target of single units names none.
  expect(rental('bxgy', { rentalTargets: { kind: 'unit', ids: [] } })).toEqual(['kind', 'rentalTargets']);
  // A draft for orders is not held to the rental rules, although its kind wouldn't fit them.
  expect([...validateRentalDraft(emptyDraft('bxgy'))]).toEqual([]);
});

describe('older stored values', () => {
  // A percent of 250 is read as hundredths, giving "2.5", and a share of 12_000 hundredths counts
  // as entirely free. Rules that can't be read fall back to the defaults of the empty draft.
  test.each<[string, unknown, Partial<PromoDraft>]>([
    ['percent_off', { percent: 250 }, { percent: '2.5' }],
    ['percent_off', { percent: 10, percent_bp: 1_500 }, { percent: '15' }],
    ['threshold_spend', { discount_amount: 25_000 }, { thresholdMode: 'amount', amountRp: '25.000' }],
    ['threshold_spend', { amount: 25_000, percent: 5 }, { thresholdMode: 'percent', percent: '5' }],
    ['bxgy', { buy_qty: 1, get_qty: 1, get_discount_bp: 12_000 }, { partial: false, productScope: 'all' }],
    ['bxgy', { buy_qty: 1, get_qty: 1, get_discount_percent: 50 }, { partial: true, partialPercent: '50' }],
    ['bxgy', { buy_qty: 'x' }, { buyQty: 1, productScope: 'specific' }],
    ['play_pay', null, { playMin: 180, payMin: 120 }],
  ])('%s %j', (kind, value, fields) => {
    // Only the fields named in the row are compared, the others may hold anything.
    expect(stored(kind, value)).toMatchObject(fields);
  });

  test('a limit typed for a percentage does not follow to an amount', () => {
    const draft = stored('threshold_spend', { min_subtotal: 1, amount_minor: 900, max_off_minor: 500 });
    // The draft opens with "500" both as limit and as stored limit. Typing "700" breaks that
    // match, so the amount is saved without a limit.
    expect(buildValue({ ...draft, maxOffRp: '700' })).toEqual({ min_subtotal: 1, amount_minor: 900 });
  });
});

// Unknown keys survive while the kind stays the same. Keys that the editor owns don't, in old
// spellings too: a percent_bp of 500 left behind would win over the new 10 percent at the next
// reading.
test.each([
  ['what others noted stays', 'percent_off', { note: 'x', percent: 5 }, { note: 'x', percent: 10 }],
  [
    'an old percentage does not overrule the new one',
    'percent_off',
    { percent_bp: 500, Percent: 5 },
    { percent: 10 },
  ],
  ['a limit taken away stays away', 'percent_off', { max_off_minor: 500 }, { percent: 10 }],
  ['another kind starts afresh', 'fixed_off', { note: 'x' }, { percent: 10 }],
])('saving: %s', (_, storedKind, value, saved) => {
  expect(withStoredExtras(value, storedKind, { percent: 10 }, 'percent_off')).toEqual(saved);
});
