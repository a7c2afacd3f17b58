/*
 * Checks the rules for packages: which actions are refused and why, where an extension ends, and
 * what a refund costs. Each case changes a few fields of one shared lot.
 */
import type { PaketLot } from '@meradin/wire/packs/packages';
import { expect, test } from 'vitest';
import { extendTo, lotRefusals, refundPreview } from './lotRules';

const rules = { use_scope: 'any_outlet', transfer: 'manager_pin', refund: 'remaining' } as const;
/**
 * Only the fields these rules read, hence the cast through unknown.
 */
const lot = {
  status: 'active',
  kind: 'purchase',
  rules,
  value_left_minor: 150_000,
  expires_at: '2026-03-31T16:59:59.999Z',
} as unknown as PaketLot;

// The codes stand in the order extend, transfer, refund; null means allowed.
test.each<[string, Partial<PaketLot>, (string | null)[]]>([
  ['bought', {}, [null, null, null]],
  ['expired', { status: 'expired' }, [null, 'paketExpired', 'paketExpired']],
  ['good forever', { expires_at: null }, ['paketNeverEnds', null, null]],
  ['from before this till', { kind: 'opening' }, [null, null, 'paketRefundNotAllowed']],
  ['used beyond its end', { open_overdraw: true }, [null, 'paketOverdrawn', 'paketOverdrawn']],
  ['refunded', { status: 'refunded' }, ['paketEnded', 'paketEnded', 'paketEnded']],
])('a lot that is %s can be extended, transferred, refunded: %j', (_, about, said) => {
  const { extend, transfer, refund } = lotRefusals({ ...lot, ...about });
  expect([extend, transfer, refund]).toEqual(said);
});

// In turn: a month's end is cut to the shorter month, a day already past counts from today, and so
// does no end at all.
test.each([
  ['2026-01-31', 1, '2026-02-28'],
  ['2025-12-01', 1, '2026-02-10'],
  [null, 3, '2026-04-10'],
])('what ends on %s is good for %i months more until %s', (last_day, months, day) => {
  expect(extendTo({ expires_at: null, last_day }, months, '2026-01-10')).toBe(day);
});

test('the fee is a share of what is left, and only where the rules have one', () => {
  const withFee = { ...lot, rules: { ...rules, refund: 'remaining_minus_fee', refund_fee_bp: 250 } as const };
  // 150,000 × 250 / 10,000 = 3,750.
  expect(refundPreview(withFee)).toEqual({ valueLeft: 150_000, fee: 3_750, feePct: '2,5' });
  // The rate is still there, but this kind of refund ignores it.
  expect(refundPreview({ ...withFee, rules: { ...withFee.rules, refund: 'remaining' } }).fee).toBe(0);
});
