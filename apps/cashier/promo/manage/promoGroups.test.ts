import type { Promotion } from '@meradin/wire/promo/promotions';
import { expect, test } from 'vitest';
import { promoBucketOf, promoMatchesSearch } from './promoGroups';

const noon = Date.parse('2026-12-24T12:00:00Z');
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
  const finds = (text: string) => promoMatchesSearch(offer as unknown as Promotion, text);
  expect([finds(' kopi '), finds('free  coffee'), finds(''), finds('teh')]).toEqual([
    true,
    true,
    true,
    false,
  ]);
});
