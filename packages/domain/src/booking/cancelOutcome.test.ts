/*
 * Runs the cancel outcome through tables of cases: what the rule decides alone, when a choice
 * needs a manager, and which input throws. The cases start from one late cancel under one rule and
 * override only what they are about. A property test at the end checks that no part of the payment
 * gets lost.
 */
import fc from 'fast-check';
import { describe, expect, test } from 'vitest';
import {
  type BookingCancelInput,
  type BookingCancelRule,
  serviceBookingCancelOutcome,
} from './cancelOutcome.ts';

const RULE: BookingCancelRule = {
  free_cancel_hours: 24,
  late_cancel_action: 'forfeit_percent',
  late_cancel_pct: 50,
  no_show_dp_action: 'ask',
};

/** A late cancel by the customer, unless a case says otherwise. */
const cancel = (input: Partial<Omit<BookingCancelInput, 'rule'>>, rule: Partial<BookingCancelRule> = {}) =>
  serviceBookingCancelOutcome({
    rule: { ...RULE, ...rule },
    paid: 10_001,
    reason: 'customer_link',
    minutes_before: 24 * 60 - 1,
    choice: null,
    ...input,
  });

describe('without a choice the rule decides', () => {
  // Half of 10,001 is 5,000.5, which rounds up to 5,001 forfeited and leaves 5,000 to refund. One
  // more minute, exactly 24 × 60, is already free. At 49 percent a payment of 1 rounds to 0
  // forfeited, so the split becomes a plain refund.
  test.each<[Parameters<typeof cancel>, object]>([
    [[{}], { outcome: 'split', refund: 5_000, forfeit: 5_001, needs_manage: true }],
    [[{ minutes_before: 24 * 60 }], { outcome: 'refund', refund: 10_001, needs_manage: true }],
    [[{ reason: 'dp_not_paid' }], { outcome: 'refund', refund: 10_001 }],
    [
      [{ reason: 'shop' }, { late_cancel_action: 'credit' }],
      { outcome: 'credit', credit: 10_001, needs_manage: false },
    ],
    [[{}, { late_cancel_action: 'forfeit' }], { outcome: 'forfeit', forfeit: 10_001, needs_manage: false }],
    [[{}, { late_cancel_pct: 100 }], { outcome: 'forfeit', forfeit: 10_001 }],
    [[{ paid: 1 }, { late_cancel_pct: 49 }], { outcome: 'refund', refund: 1 }],
    [[{ reason: 'no_show' }], { outcome: 'ask', held: 10_001, needs_manage: false }],
    [[{ reason: 'no_show' }, { no_show_dp_action: 'refund' }], { outcome: 'refund', needs_manage: true }],
    [[{ paid: 0, choice: 'refund' }], { outcome: 'none', refund: 0, needs_manage: false }],
  ])('%j', (input, outcome) => {
    expect(cancel(...input)).toMatchObject(outcome);
  });
});

describe('a manager is needed for a choice', () => {
  // The late rule forfeits 5,001, so forfeiting 10,001 is harsher and needs a manager, while a
  // credit forfeits less and doesn't. With 2,000 minutes left the rule forfeits nothing either,
  // and there the credit does need one. A no-show to be asked about is measured against a full
  // credit.
  test.each<[string, Parameters<typeof cancel>, boolean]>([
    ['that refunds', [{ choice: 'refund' }], true],
    ['that forfeits more than the rule', [{ choice: 'forfeit' }], true],
    ['that forfeits less', [{ choice: 'credit' }], false],
    ['that credits what the rule refunds', [{ choice: 'credit', minutes_before: 2_000 }], true],
    ['that is what the rule says', [{ choice: 'forfeit' }, { late_cancel_action: 'forfeit' }], false],
    ['to credit a no-show to be asked about', [{ reason: 'no_show', choice: 'credit' }], false],
    ['to forfeit a no-show to be asked about', [{ reason: 'no_show', choice: 'forfeit' }], true],
  ])('%s', (_, input, needed) => {
    expect(cancel(...input)).toMatchObject({ outcome: input[0].choice, needs_manage: needed });
  });
});

// The casts bring in words that the types exclude, to show that they are refused at run time as
// well. The unknown reason comes with nothing paid: the check has to run before the early return
// for 0.
test.each<[string, Parameters<typeof cancel>]>([
  ['a late cancel', [{}, { late_cancel_action: 'ask' as 'credit' }]],
  ['a no-show', [{}, { no_show_dp_action: 'split' as 'ask' }]],
  ['a percentage', [{}, { late_cancel_pct: 101 }]],
  ['hours', [{}, { free_cancel_hours: -1 }]],
  ['a choice', [{ choice: 'ask' as 'credit' }]],
  ['a reason', [{ reason: 'weather' as 'shop', paid: 0 }]],
  ['an amount', [{ paid: 0.5 }]],
  ['an amount in reach', [{ paid: 900_000_000_001 }]],
])('refuses what is not %s', (_, input) => {
  expect(() => cancel(...input)).toThrow('booking_cancel_invalid');
});

test('every rupiah paid goes somewhere', () => {
  // The upper end is the largest amount that is accepted; one more is refused in the table above.
  const paid = fc.integer({ min: 1, max: 900_000_000_000 });
  fc.assert(
    fc.property(paid, fc.integer({ min: 0, max: 100 }), (amount, late_cancel_pct) => {
      const { refund, forfeit, credit, held } = cancel({ paid: amount }, { late_cancel_pct });
      expect(refund + forfeit + credit + held).toBe(amount);
      expect(Math.min(refund, forfeit, credit, held)).toBeGreaterThanOrEqual(0);
    }),
  );
});
