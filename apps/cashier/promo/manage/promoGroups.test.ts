/*
 * Pins down how offers are sorted into groups, how the search finds them and how their value is
 * put into words, without a server or a screen.
 */
import type { Promotion } from '@meradin/wire/promo/promotions';
import { expect, test } from 'vitest';
import { promoBucketOf, promoMatchesSearch } from './promoGroups';
import { promoValueLabel } from './promoValueLabel';

/**
 * A fixed moment stands in for the clock.
 */
const noon = Date.parse('2026-12-24T12:00:00Z');
// The end is inclusive: an offer ends only once `now` is greater than `valid_to`. Being switched
// off outweighs a start that lies ahead.
test.each([
  ['without dates', {}, 'running'],
  ['at the very end', { valid_to: '2026-12-24T12:00:00Z' }, 'running'],
  ['a moment later', { valid_to: '2026-12-24T11:59:59.999Z' }, 'ended'],
  ['before its start', { valid_from: '2026-12-25T00:00:00Z' }, 'scheduled'],
  [
    'switched off before its start',
    { valid_from: '2026-12-25T00:00:00Z', archived_at: '2026-12-01T00:00:00Z' },
    'ended',
  ],
])('an offer %s', (_, dates, bucket) => {
  expect(promoBucketOf({ valid_from: null, valid_to: null, archived_at: null, ...dates }, noon)).toBe(bucket);
});

test('finds an offer by any name and by its code', () => {
  const offer = {
    internal_name: 'Promo A',
    name_localized: { 'en-US': 'Free Coffee' },
    coupon_code: 'KOPI10',
  };
  // Case and repeated or outer spaces do not count, and an empty search matches everything.
  const finds = (text: string) => promoMatchesSearch(offer as unknown as Promotion, text);
  expect([finds(' kopi '), finds('free  coffee'), finds(''), finds('teh')]).toEqual([
    true,
    true,
    true,
    false,
  ]);
});

/**
 * Replaces the translation by the last part of the key and its parameters.
 */
const say = (key: string, params?: Record<string, string | number>) =>
  `${key.split('.').at(-1)} ${Object.values(params ?? {}).join(' ')}`.trim();
// Where a value has both a percentage and an amount, the percentage is said. 5,000 basis points
// read as 50, and 180 minutes become 3 hours while 90 stay minutes.
test.each([
  ['percent_off', { percent: 12.5 }, '12,5%'],
  ['threshold_spend', { min_subtotal: 1, percent: 10, amount_minor: 5_000 }, '10%'],
  ['fixed_off', { amount_minor: 10_000 }, 'Rp 10.000'],
  ['bxgy', { buy_qty: 2, get_qty: 1, get_discount_bp: 5_000 }, 'bxgyOff 2 1 50'],
  ['play_pay', { play_minutes: 180, pay_minutes: 90 }, 'playPayTpl hoursTpl 3 minutesTpl 90'],
] as const)('an offer of %s with %o says %s', (kind, value, said) => {
  expect(promoValueLabel({ kind, value }, say)).toBe(said);
});
